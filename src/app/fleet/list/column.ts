/** A column of a table. Its heading, its cells and the order that a press on it makes all follow from this. */
export interface Column<Row> {
  /** Names it for `appCell` and the style sheets. */
  readonly key: string;
  /** None where its cells speak for themselves, such as a button's. */
  readonly name: string;
  /** What the rows are ordered by, and what the cells show. Without it the column can't be pressed. */
  readonly value?: (row: Row) => string | number | undefined;
  /** What the cells show where that differs. For more than a text there is `appCell`. */
  readonly text?: (row: Row) => string;
  /** Where a long text may go on in a new line: between its words, unless it says something else. */
  readonly breaks?: 'nowhere' | 'anywhere';
}

export const textOf = <Row>({ text, value }: Column<Row>, row: Row): string =>
  String((text ?? value)?.(row) ?? '');
