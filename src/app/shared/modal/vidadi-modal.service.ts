import { createBlockScrollStrategy } from '@angular/cdk/overlay';
import { computed, inject, Injector, Service, signal, Type } from '@angular/core';
import { MatDialog, MatDialogConfig, MatDialogRef } from '@angular/material/dialog';
import { NavigationEnd, Router } from '@angular/router';
import { filter, takeUntil } from 'rxjs';
import { DIALOG_SIZE } from '../../core/constants/display';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { uncoverPage } from '../spinners/full-page-spinner.component';
import { formFieldLook } from '../forms/form-field-look';
import { DialogHistory } from './dialog-history';
import { ModalParts, VidadiModalComponent } from './vidadi-modal.component';

/**
 * The options of the dialog library. The bindings are those of the content. Everything else is set on the parts once
 * the dialog is open.
 */
export type VidadiModalConfig = Omit<MatDialogConfig, 'data'>;

/** On a phone, a dialog fills the whole window. Elsewhere it is as high as its content. */
const fullHeight: VidadiModalConfig = {
  height: DIALOG_SIZE.HEIGHT,
  maxHeight: '100dvh',
  panelClass: 'vidadi-modal-full',
};

/** How long somebody needs to notice a new dialog, in milliseconds. */
const TIME_TO_NOTICE = 500;

/** Opens every dialog of the client. A dialog closes without an answer when the user leaves its page. */
@Service()
export class VidadiModalService {
  private readonly dialog = inject(MatDialog);
  private readonly router = inject(Router);
  private readonly dialogHistory = inject(DialogHistory);
  private readonly injector = Injector.create({ providers: [formFieldLook], parent: inject(Injector) });
  private opened = 0;
  private lastOpenedAt = -Infinity;
  private readonly presses = new LatestQuestion();
  /** The ids of dialogs in which the user has entered something. */
  private readonly filledIn = new Set<string>();
  private readonly openCount = signal(0);
  /** Whether a dialog is open. A page that waits for the user's answer should not show a spinner. */
  readonly isOpen = computed(() => this.openCount() > 0);

  constructor() {
    document.addEventListener('click', (click) => this.keepOpen(click), { capture: true });
    document.addEventListener('click', (click) => this.ignoreHastyKey(click), { capture: true });
    document.addEventListener('keydown', pressOnce, { capture: true });
    document.addEventListener('input', ({ target }) => this.noteInput(target), { capture: true });
  }

  /**
   * Loads the code of a dialog after a press. Returns null if the code comes too late: the user has left the page, or has
   * pressed for a dialog again. So a double click opens only one.
   */
  async load<Code>(code: () => Promise<Code>): Promise<Code | null> {
    const isLatest = this.presses.ask();
    const page = this.currentPage();
    const loaded = await code();
    return isLatest() && this.currentPage() === page ? loaded : null;
  }

  /**
   * Opens a dialog that consists of a header, a content and a footer. When this function returns, the parts exist as
   * fields of the reference's component instance: set their inputs and listen to their outputs. The footer's buttons
   * don't close the dialog by themselves.
   */
  open<Content, Header = null, Footer = null>(
    contentType: Type<Content>,
    headerType: Type<Header> | null = null,
    footerType: Type<Footer> | null = null,
    { bindings: contentBindings, ...config }: VidadiModalConfig = {},
  ): MatDialogRef<VidadiModalComponent<Content, Header, Footer>> {
    const contentId = `vidadi-modal-content-${++this.opened}`;
    const data: ModalParts<Content, Header, Footer> = {
      contentType,
      headerType,
      footerType,
      contentId,
      contentBindings,
    };
    return this.openWhole(VidadiModalComponent<Content, Header, Footer>, {
      width: DIALOG_SIZE.WIDTH.LARGE,
      maxWidth: DIALOG_SIZE.WIDTH.MAX,
      ...(matchMedia(DIALOG_SIZE.BREAK_POINT_MAX_WIDTH).matches && fullHeight),
      ...(!headerType && { ariaLabelledBy: contentId }),
      ...config,
      data,
    });
  }

  /**
   * Opens a component that has its own title, content and buttons. If `inHistory` is false, "Back" leads to the page
   * before. Use that on a page that only leads on to others: it would otherwise stay in the history, below the dialog's
   * entry.
   */
  openWhole<Dialog, Data, Answer>(
    dialogType: Type<Dialog>,
    config: MatDialogConfig<Data>,
    inHistory = true,
  ): MatDialogRef<Dialog, Answer> {
    uncoverPage();
    const scrollStrategy = createBlockScrollStrategy(this.injector);
    const dialog = this.dialog.open<Dialog, Data, Answer>(dialogType, {
      // "Back" should only close the top dialog. `DialogHistory` does that.
      closeOnNavigation: false,
      injector: this.injector,
      scrollStrategy,
      ...config,
    });
    this.lastOpenedAt = performance.now();
    raiseMessage();
    if (inHistory) this.dialogHistory.add(dialog);
    this.openCount.update((count) => count + 1);
    dialog.afterClosed().subscribe(() => this.openCount.update((count) => count - 1));
    const page = this.currentPage();
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd && this.currentPage() !== page),
        takeUntil(dialog.afterClosed()),
      )
      .subscribe(() => {
        // The dialog takes a moment to disappear, and then scrolls back to where it was opened. By then, the new page
        // has scrolled to its top and taken the focus.
        scrollStrategy.disable();
        const { activeElement } = document;
        if (activeElement instanceof HTMLElement && activeElement.closest(`#${dialog.id}`))
          activeElement.blur();
        dialog.close();
      });
    return dialog;
  }

  /**
   * A click beside a dialog closes it, unless something has been entered. The second click of a double click is
   * ignored, since it would close the dialog that the first one has opened.
   */
  private keepOpen(click: MouseEvent): void {
    const { target, detail } = click;
    if (!(target instanceof Element) || !target.matches('.cdk-overlay-backdrop')) return;
    // Open drop-down lists have a backdrop, too. It is invisible.
    const isOfDialog = target.matches('.cdk-overlay-dark-backdrop');
    const isFilledIn = this.filledIn.has(this.dialog.openDialogs.at(-1)?.id ?? '');
    if (detail > 1 || (isOfDialog && isFilledIn)) click.stopPropagation();
  }

  /**
   * Whoever presses a key twice must not answer a question that has just appeared. Nor must the second press open the
   * dialog again: the pressed button keeps the focus until the dialog is completely visible.
   */
  private ignoreHastyKey(click: MouseEvent): void {
    const { target, detail, isTrusted } = click;
    const isKey =
      isTrusted && detail === 0 && target instanceof HTMLButtonElement && target === document.activeElement;
    if (!isKey || performance.now() - this.lastOpenedAt > TIME_TO_NOTICE) return;
    click.preventDefault();
    click.stopImmediatePropagation();
  }

  private noteInput(target: EventTarget | null): void {
    const dialog = target instanceof Element && target.closest('mat-dialog-container');
    if (dialog) this.filledIn.add(dialog.id);
  }

  private currentPage(): string {
    return this.router.url.split(/[?#]/)[0];
  }
}

/** A key that is held down presses a button only once, and not the next one that gets the focus. */
function pressOnce(press: KeyboardEvent): void {
  if (press.repeat && press.key === 'Enter' && press.target instanceof HTMLButtonElement)
    press.preventDefault();
}

/**
 * Puts the message that a page could not be loaded above a new dialog: the user has to confirm it first. Below the
 * dialog it would be hidden, but would still block every press.
 */
function raiseMessage(): void {
  const message = document.querySelector<HTMLDialogElement>('app-message-modal > dialog[open]');
  message?.close();
  message?.showModal();
}
