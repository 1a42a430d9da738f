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

/** What became of the answers. Without a decision it takes a technician to find out. */
export interface DiagOutcome extends DiagDecisionReply {
  readonly info?: string;
}

/** How far a customer has come with the questions, and what was answered on the way. */
export interface DiagWalk {
  /** The one chosen last, also after the customer has gone back to the list. */
  readonly category?: DiagCategory;
  /** The questions on the way to the present one, which is last; null for the end. Empty at the list of categories. */
  readonly path: readonly (DiagQuestion | null)[];
  /** They outlast going back: only another answer drops a former one, and with it whatever was answered later. */
  readonly responses: readonly DiagResponse[];
  readonly outcome?: DiagOutcome;
  /** What the customer adds in words of their own. */
  readonly notes?: string;
  /** The service that it led to is in the cart. */
  readonly isBooked?: boolean;
}

export const newWalk: DiagWalk = { path: [], responses: [] };

/** What the customer has added still holds, unless it was about a problem that is taken care of. */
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

/** A decision is kept for the way forth again. Without one the backend is asked anew. */
export function stepBack(walk: DiagWalk): DiagWalk {
  const outcome = walk.outcome?.decision ? walk.outcome : undefined;
  return { ...walk, path: walk.path.slice(0, -1), outcome };
}
