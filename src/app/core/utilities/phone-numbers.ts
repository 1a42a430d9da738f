/** The input mask of American telephone numbers: (206) 555-0100. */
export const mask: readonly (string | RegExp)[] = [
  '(',
  /[1-9]/,
  /\d/,
  /\d/,
  ')',
  ' ',
  /\d/,
  /\d/,
  /\d/,
  '-',
  /\d/,
  /\d/,
  /\d/,
  /\d/,
];

export function phoneNumberCheck(text: string | null | undefined): boolean {
  return text?.replace(/\D/g, '').length === 10;
}
