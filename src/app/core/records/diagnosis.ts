/** The questions that lead from what a customer notices to a service. */
export interface DiagGraph {
  readonly categories: readonly DiagCategory[];
  /** By their id. */
  readonly questions: Readonly<Partial<Record<number, DiagQuestion>>>;
}

export interface DiagCategory {
  readonly id: number;
  /** Names it in links between the client's own screens. */
  readonly category: string;
  readonly text: string;
  /** What staff read in place of the text. */
  readonly shortText: string;
  /** Further words that a search finds it by. */
  readonly tags?: readonly { readonly tag: string }[];
  readonly diagQuestionId: number;
}

export interface DiagQuestion {
  readonly id: number;
  readonly text: string;
  readonly shortText: string;
  readonly answers: readonly DiagAnswer[];
}

export interface DiagAnswer {
  readonly text: string;
  readonly description?: string;
  readonly shortText: string;
  /** The question that it belongs to. */
  readonly diagQuestionId: number;
  /** The next question for each category, under 0 for all others. Without one the questions end. */
  readonly nextQuestions?: Readonly<Partial<Record<number, number | null>>> | null;
  /** What the customer should know when no service is found. */
  readonly info?: string;
}

export interface DiagDecisionRequest {
  readonly categoryId: number;
  readonly answers: readonly (DiagAnswer & { readonly selected: true })[];
  /** Who asks, and for which vehicle. */
  readonly context?: object;
}

export interface DiagDecision {
  readonly productId: number;
  readonly name: string;
}

export interface DiagDecisionReply {
  readonly decision?: DiagDecision | null;
  /** What else it may be. */
  readonly alternates?: readonly { readonly name: string }[] | null;
}
