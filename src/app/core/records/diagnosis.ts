/** The questions that lead from what a customer notices to a service. */
export interface DiagGraph {
  readonly categories: readonly DiagCategory[];
  /** By their id. */
  readonly questions: Readonly<Partial<Record<number, DiagQuestion>>>;
}

export interface DiagCategory {
  readonly id: number;
  /** Identifies it in links within the client. */
  readonly category: string;
  readonly text: string;
  /** Shown to staff instead of the text. */
  readonly shortText: string;
  /** Additional words for the search. */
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
  /** The question that this answers. */
  readonly diagQuestionId: number;
  /** The next question for each category, or under 0 for all others. If there is none, the questions end. */
  readonly nextQuestions?: Readonly<Partial<Record<number, number>>>;
  /** Shown to the customer if no service is found. */
  readonly info?: string;
}

export interface DiagDecisionRequest {
  readonly categoryId: number;
  readonly answers: readonly (DiagAnswer & { readonly selected: true })[];
  /** The customer and the vehicle. */
  readonly context?: object;
}

export interface DiagDecision {
  readonly productId: number;
  readonly name: string;
}

export interface DiagDecisionReply {
  readonly decision?: DiagDecision;
  /** Other possible services. */
  readonly alternates?: readonly { readonly name: string }[];
}
