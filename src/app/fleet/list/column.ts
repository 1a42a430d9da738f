/** A column of a table. It defines the heading, the cells and the sort order. */
export interface Column<Row> {
  /** Identifies the column for `appCell` and the style sheets. */
  readonly key: string;
  /** The heading. Empty if the cells need none, such as cells with a button. */
  readonly name: string;
  /** The value to sort by and to show. A column without it can't be sorted. */
  readonly value?: (row: Row) => string | number | undefined;
  /** The text to show instead of the value. For anything more than a text, use `appCell`. */
  readonly text?: (row: Row) => string;
  /** Where a long text may be broken. The default is between words. */
  readonly breaks?: 'nowhere' | 'anywhere';
}

export const textOf = <Row>({ text, value }: Column<Row>, row: Row): string =>
  String((text ?? value)?.(row) ?? '');
