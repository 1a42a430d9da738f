/*
 * Opens real dialogs and reads them from the document, since they are rendered outside the
 * component that opens them. The first test follows a component from its inputs to the output that
 * closes the dialog. The second moves through the router to see which navigations close open
 * dialogs and which answers their callers then get.
 */
import { ApplicationRef, booleanAttribute, Component, inject, input, output, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { VidadiModalService } from '../modal/vidadi-modal.service';
import { openComponentDialog } from './component-dialog';
import { openWarningModal } from './warning-modal.component';

@Component({
  selector: 'app-photos',
  template: `{{ photos().join() }} {{ editable() }}
    <button (click)="chosen.emit(photos()[0])">Choose</button>`,
})
class PhotosComponent {
  readonly photos = input.required<readonly string[]>();
  readonly editable = input(false, { transform: booleanAttribute });
  readonly chosen = output<string>();
  readonly cancelled = output();
}

/**
 * Gets an entry only once the greeting dialog has closed, so an empty array proves that it is
 * still open.
 */
const greeted: unknown[] = [];

@Component({ selector: 'app-greeting-page', template: '' })
class GreetingPageComponent {
  /**
   * The dialog opens while the page is being created, so during the navigation that closes the
   * dialogs of the page before. It must not be closed along with them.
   */
  constructor() {
    void openWarningModal(inject(VidadiModalService), { warningMessage: 'Welcome' }).then((answer) =>
      greeted.push(answer),
    );
  }
}

@Component({ selector: 'app-page', template: '' })
class PageComponent {}

describe('openComponentDialog', () => {
  const settled = () => TestBed.inject(ApplicationRef).whenStable();
  // Reads the first dialog container in the document, or gives an empty text if none is open.
  const dialogText = () => document.querySelector('mat-dialog-container')?.textContent ?? '';

  beforeEach(() => {
    vi.stubGlobal('matchMedia', () => ({ matches: false }));
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'greeting', component: GreetingPageComponent },
          { path: '**', component: PageComponent },
        ]),
      ],
    });
  });
  afterEach(() => vi.unstubAllGlobals());

  it('shows a component with inputs that follow their signals, and answers what it emits', async () => {
    const photos = signal(['front']);
    // The photos input gets the signal itself and follows it. The empty string for editable passes
    // through booleanAttribute, as a bare attribute would, and becomes true, hence "front true"
    // below.
    const answer = openComponentDialog(TestBed.inject(VidadiModalService), PhotosComponent, {
      title: 'Photos',
      inputs: { photos, editable: '' },
      closeOn: ({ chosen, cancelled }) => [chosen, cancelled],
    });
    await settled();
    expect(dialogText()).toContain('Photos');
    expect(dialogText()).toContain('front true');

    photos.set(['rear', 'front']);
    await settled();
    expect(dialogText()).toContain('rear,front');
    // The selector stays inside the dialog's content, so it finds the Choose button and not one in
    // the header. The button emits the first photo, which is "rear" by now.
    document.querySelector<HTMLElement>('mat-dialog-content button')?.click();
    expect(await answer).toBe('rear');
  });

  it('closes without an answer when the user leaves its page, and not before', async () => {
    const harness = await RouterTestingHarness.create('/garage');
    const modal = TestBed.inject(VidadiModalService);
    const answers = Promise.all([
      openWarningModal(modal, { warningMessage: 'Delete this vehicle?' }),
      openComponentDialog(modal, PhotosComponent, { title: 'Photos', inputs: { photos: [] } }),
    ]);
    // Only the query and the fragment change here. The page stays the same, so both dialogs have
    // to stay open.
    await TestBed.inject(Router).navigateByUrl('/garage?tab=2#photos');
    await settled();
    expect(dialogText()).toContain('Delete this vehicle?');

    await harness.navigateByUrl('/greeting');
    // Both dialogs closed without a value. openWarningModal turns that into false, while
    // openComponentDialog passes undefined on.
    expect(await answers).toEqual([false, undefined]);
    await settled();
    expect(dialogText()).toContain('Welcome');
    expect(greeted).toEqual([]);
  });
});
