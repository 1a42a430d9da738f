import { inject, Service } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { fromEvent, Observable } from 'rxjs';

/** A dialog, or a menu that covers the window as one does. */
interface Dialog {
  readonly disableClose?: boolean | undefined;
  beforeClosed(): Observable<unknown>;
  close(): void;
}

interface OpenDialog {
  readonly dialog: Dialog;
  /** It waits for an answer from the start. One that can't be closed only for a while is sending something. */
  readonly isQuestion: boolean;
}

/** How many dialogs lay over the page when the browser's history got its present entry. */
const dialogsOfEntry = () => (history.state as { dialogs?: number } | null)?.dialogs ?? 0;

/**
 * Gives each dialog an entry in the browser's history, so that "back" closes the dialog and does no more. The entry of
 * a dialog that was closed in another way stays, since taking it out would take time and meet whatever comes next:
 * the next page takes its place, and "back" passes over it.
 */
@Service()
export class DialogHistory {
  private readonly router = inject(Router);
  private readonly open: OpenDialog[] = [];
  private entry = { dialogs: 0, address: '' };

  constructor() {
    fromEvent(window, 'popstate').subscribe(() => this.moved());
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart && event.navigationTrigger === 'imperative') this.replaceEntry();
      if (event instanceof NavigationEnd) this.noteEntry();
    });
  }

  add(dialog: Dialog): void {
    const opened = { dialog, isQuestion: dialog.disableClose === true };
    this.open.push(opened);
    dialog.beforeClosed().subscribe(() => this.open.splice(this.open.indexOf(opened), 1));
    if (dialogsOfEntry() < this.open.length) this.addEntry();
    this.noteEntry();
  }

  private moved(): void {
    const former = this.entry;
    this.noteEntry();
    const { dialogs, address } = this.entry;
    if (address !== former.address || dialogs >= former.dialogs) return;

    const top = this.open.at(-1);
    if (!top || this.open.length < former.dialogs) return history.back();
    if (top.isQuestion || !top.dialog.disableClose) return top.dialog.close();
    this.addEntry();
    this.noteEntry();
  }

  private addEntry(): void {
    history.pushState({ ...(history.state as object | null), dialogs: this.open.length }, '');
  }

  private replaceEntry(): void {
    const navigation = this.router.currentNavigation();
    if (navigation && dialogsOfEntry() > 0) navigation.extras.replaceUrl = true;
  }

  private noteEntry(): void {
    this.entry = { dialogs: dialogsOfEntry(), address: location.href };
  }
}
