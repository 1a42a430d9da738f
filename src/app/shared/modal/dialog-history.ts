import { inject, Service } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { fromEvent, Observable } from 'rxjs';

/** A dialog, or a menu that covers the window like one. */
interface Dialog {
  readonly disableClose?: boolean | undefined;
  beforeClosed(): Observable<unknown>;
  close(): void;
}

interface OpenDialog {
  readonly dialog: Dialog;
  /** The user can't close it without an answer. (A dialog that can't be closed only for a while is sending something.) */
  readonly isQuestion: boolean;
}

/** How many dialogs were open when the present entry of the browser's history was made. */
const dialogsOfEntry = () => (history.state as { dialogs?: number } | null)?.dialogs ?? 0;

/**
 * Gives each dialog an entry in the browser's history, so that "Back" closes the dialog and does nothing else. If a
 * dialog is closed in another way, its entry stays: to remove it would take time, and could disturb the next
 * navigation. The next page replaces this entry, and "Back" skips it.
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
