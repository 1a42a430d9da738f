import { notesOfPage, noteWithPage } from '../../core/utilities/history-notes';

/** Returns the tab that was open before the page was left or reloaded. */
export const tabLeftOpen = () => notesOfPage<{ readonly tab: number }>().tab;

export const noteOpenTab = (tab: number): void => noteWithPage({ tab });
