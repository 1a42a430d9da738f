/*
 * Tests the modal service against the real document, because dialogs are drawn in an overlay
 * outside any fixture. The tests cover loading a dialog's code, updating its parts, choosing its
 * size, presses beside it and the answer to a question.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ask } from '../dialogs/ask';
import { VidadiModalDualButtonFooterComponent } from './vidadi-modal-dual-button-footer.component';
import { VidadiModalHeaderComponent } from './vidadi-modal-header.component';
import { VidadiModalService } from './vidadi-modal.service';

@Component({ selector: 'app-filled-form', template: `{{ name() }}` })
class FormComponent {
  readonly name = signal('');

  isValid(): boolean {
    return this.name() !== '';
  }
}

describe('VidadiModalService', () => {
  let modal: VidadiModalService;
  let isNarrow: boolean;

  const button = (text: string) => {
    const buttons = [...document.querySelectorAll('button')];
    const found = buttons.find(({ textContent }) => textContent.trim() === text);
    if (!found) throw new Error(`There is no button ${text}.`);
    return found;
  };
  const drawn = () => TestBed.tick();

  beforeEach(() => {
    isNarrow = false;
    // The stub reads isNarrow at each call, so a test can still change it before it opens a
    // dialog.
    vi.stubGlobal('matchMedia', () => ({ matches: isNarrow }));
    modal = TestBed.inject(VidadiModalService);
  });
  afterEach(() => vi.unstubAllGlobals());

  it('opens only the dialog of the last press, also while the code of an earlier one is missing', async () => {
    const code = Promise.withResolvers<string>();
    // Both loads are still waiting when the third one asks, which makes them outdated: they give
    // null even though their code arrives.
    const presses = [1, 2].map(() => modal.load(() => code.promise));
    expect(await modal.load(() => Promise.resolve('other code'))).toBe('other code');
    code.resolve('code');
    expect(await Promise.all(presses)).toEqual([null, null]);
    // The code is already there, but the second load asks before the first one continues after its
    // await. Only the second gets the code.
    const doubleClick = [1, 2].map(() => modal.load(() => code.promise));
    expect(await Promise.all(doubleClick)).toEqual([null, 'code']);
  });

  it('updates the footer when the content changes', () => {
    const dialog = modal.open(
      FormComponent,
      VidadiModalHeaderComponent,
      VidadiModalDualButtonFooterComponent,
    );
    const { header, content, footer } = dialog.componentInstance;
    header.title.set('Add Vehicle');
    footer.secondaryButtonText.set('Back');
    footer.primaryButtonText.set('Next');
    // The function reads the name signal through isValid(), so filling in the name is enough to
    // enable the button.
    footer.primaryButtonDisabled.set(() => !content.isValid());
    drawn();
    expect(document.querySelector('h2')?.textContent).toBe('Add Vehicle');
    expect([button('Back').disabled, button('Next').disabled]).toEqual([false, true]);

    content.name.set('Van 7');
    drawn();
    expect(button('Next').disabled).toBe(false);
  });

  // In the narrow case the caller's width replaces the default, while the full height stays, as
  // the config doesn't mention it.
  it.each([
    [false, undefined, { width: '600px', height: '' }],
    [true, { width: '900px' }, { width: '900px', height: '100%' }],
  ])('chooses the size of the dialog (narrow window: %s, asked for: %o)', (narrow, config, expected) => {
    isNarrow = narrow;
    modal.open(FormComponent, null, null, config);
    drawn();
    const panels = document.querySelectorAll<HTMLElement>('.mat-mdc-dialog-panel');
    expect([...panels].at(-1)?.style).toMatchObject(expected);
  });

  // The columns are the click's detail, whether something was entered, the kind of backdrop, and
  // whether the click arrives. Detail 2 is stopped even without input. Input stops only clicks on
  // a dark backdrop.
  it.each([
    ['closes it', 1, false, 'cdk-overlay-dark-backdrop', true],
    [
      'leaves it open if it is the second press of a double click',
      2,
      false,
      'cdk-overlay-dark-backdrop',
      false,
    ],
    ['leaves it open if the user has entered something', 1, true, 'cdk-overlay-dark-backdrop', false],
    [
      'closes a list in the dialog, even if the user has entered something',
      1,
      true,
      'cdk-overlay-transparent-backdrop',
      true,
    ],
  ])('a press beside a dialog %s', (_, detail, isFilledIn, kind, isHeard) => {
    modal.open(FormComponent);
    drawn();
    if (isFilledIn) {
      const dialogs = document.querySelectorAll('mat-dialog-container');
      // The container itself is the target here. The service finds it with closest(), which also
      // matches the element it starts from.
      [...dialogs].at(-1)?.dispatchEvent(new Event('input', { bubbles: true }));
    }
    // The service listens on the document in the capture phase, so a click that it stops never
    // reaches this element's own listener.
    const backdrop = document.createElement('div');
    backdrop.className = `cdk-overlay-backdrop ${kind}`;
    const heard = vi.fn();
    backdrop.addEventListener('click', heard);
    document.body.append(backdrop);
    backdrop.dispatchEvent(new MouseEvent('click', { bubbles: true, detail }));
    backdrop.remove();
    expect(heard).toHaveBeenCalledTimes(isHeard ? 1 : 0);
  });

  it.each([
    ['Remove', true],
    ['Cancel', false],
  ])('answers a question when the user presses "%s"', async (pressed, answer) => {
    const answered = ask(modal, FormComponent, () => undefined, { primary: 'Remove', secondary: 'Cancel' });
    drawn();
    // A click made by script is not trusted, so the pause after opening, which ignores hasty keys,
    // doesn't swallow it.
    button(pressed).click();
    expect(await answered).toBe(answer);
  });
});
