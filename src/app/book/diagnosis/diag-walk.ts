import type {
  DiagAnswer,
  DiagCategory,
  DiagDecisionReply,
  DiagGraph,
  DiagQuestion,
} from '../../core/records/diagnosis';

export interface DiagResponse {
  readonly question: DiagQuestion;
  readonly answer: DiagAnswer;
}

/** The result of the diagnosis. Without a decision, a technician has to find the problem. */
export interface DiagOutcome extends DiagDecisionReply {
  readonly info?: string;
}

/** How far a customer has come with the questions, and all answers so far. */
export interface DiagWalk {
  /** The category that the customer chose last. It stays when the customer goes back to the list. */
  readonly category?: DiagCategory;
  /**
   * The questions up to the present one. At the end of the questions, the last entry is null. Empty while the
   * categories are shown.
   */
  readonly path: readonly (DiagQuestion | null)[];
  /** Answers stay when the customer goes back. Changing one removes all later ones. */
  readonly responses: readonly DiagResponse[];
  readonly outcome?: DiagOutcome;
  /** The customer's own notes. */
  readonly notes?: string;
  /** The service that the diagnosis led to is in the cart. */
  readonly isBooked?: boolean;
}

export const newWalk: DiagWalk = { path: [], responses: [] };

/** Begins a new diagnosis with the customer's notes, unless the service for the former problem has been booked. */
export const startedOver = ({ notes, isBooked }: DiagWalk): DiagWalk =>
  isBooked ? newWalk : { ...newWalk, notes };

type Questions = DiagGraph['questions'];

export const hasEnded = ({ path }: DiagWalk) => path.at(-1) === null;

export const isGiven = ({ responses }: DiagWalk, answer: DiagAnswer) =>
  responses.some(
    (given) => given.answer.diagQuestionId === answer.diagQuestionId && given.answer.text === answer.text,
  );

export function withCategory(walk: DiagWalk, category: DiagCategory, questions: Questions): DiagWalk {
  const kept = category.id === walk.category?.id ? walk : startedOver(walk);
  return { ...kept, category, path: [questions[category.diagQuestionId] ?? null] };
}

export function withAnswer(walk: DiagWalk, answer: DiagAnswer, questions: Questions): DiagWalk {
  const question = walk.path.at(-1);
  if (!walk.category || !question) return walk;
  const { nextQuestions } = answer;
  const next = nextQuestions?.[walk.category.id] || nextQuestions?.[0] || 0;
  const answered = isGiven(walk, answer) ? walk : withResponse(walk, { question, answer });
  return { ...answered, path: [...walk.path, questions[next] ?? null] };
}

function withResponse(walk: DiagWalk, response: DiagResponse): DiagWalk {
  const former = walk.responses.findIndex(({ question }) => question.id === response.question.id);
  const kept = former < 0 ? walk.responses : walk.responses.slice(0, former);
  return { ...walk, responses: [...kept, response], outcome: undefined };
}

/** Goes back one question. A decision stays for when the customer continues. Without one, the backend is asked again. */
export function stepBack(walk: DiagWalk): DiagWalk {
  const outcome = walk.outcome?.decision ? walk.outcome : undefined;
  return { ...walk, path: walk.path.slice(0, -1), outcome };
}
