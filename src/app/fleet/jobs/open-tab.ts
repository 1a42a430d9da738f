import { notesOfPage, noteWithPage } from '../../core/utilities/history-notes';

/** The tab that was open when somebody left the page or loaded it anew. */
export const tabLeftOpen = () => notesOfPage<{ readonly tab: number }>().tab;

export const noteOpenTab = (tab: number): void => noteWithPage({ tab });
