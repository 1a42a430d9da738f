/** What a customer said about a service. The names are those in the diagnosis notes. */
export interface ServiceNotes {
  readonly cust_notes: string;
  /** Only set for a diagnosis, even if it had no questions. */
  readonly diag_notes?: readonly DiagnosticAnswer[];
}

export interface DiagnosticAnswer {
  readonly question: string;
  readonly answer: string;
}

const USER_NOTES = 'User Notes: ';

/** Reads the notes of a service. A text without a diagnosis is the customer's own. */
export function parseServiceNotes(notes: string): ServiceNotes {
  if (!/Diag:\s\{/i.test(notes)) return { cust_notes: notes };

  const text = notes.replaceAll('\n', ' ');
  const tail = text.includes(USER_NOTES) ? text.slice(text.indexOf(USER_NOTES)) : text;
  const questions = text.replace(tail, '').replace(/Diagnostic.*?Diag:/i, '');
  const diag_notes = Array.from(questions.trim().matchAll(/([^{]*)\{([^}]*)\}/g), ([, question, answer]) => ({
    question: question.slice(0, -1),
    answer,
  }));
  const cust_notes = /\{([^}]*)\}/.exec(tail)?.[1] ?? '';
  return cust_notes || diag_notes.length > 0 ? { cust_notes, diag_notes } : { cust_notes: notes };
}
