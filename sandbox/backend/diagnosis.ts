import type { Operations } from './operation.ts';
import { done, forClient, refused } from './operation.ts';
import { entries } from './seeds/catalog/services.ts';
import { categories, questions } from './seeds/diagnosis.ts';

/** The questions by their id. An answer names the question that it belongs to. */
const asked = Object.fromEntries(
  questions.map(({ answers, ...question }) => [
    question.id,
    {
      ...question,
      answers: answers.map(({ suggests: _, ...answer }) => ({ ...answer, diagQuestionId: question.id })),
    },
  ]),
);

interface Given {
  readonly diagQuestionId: number;
  readonly shortText: string;
}

/** The client can only book entries that consist of a single service. */
const bookable = entries.flatMap(({ services }) => (services.length === 1 ? services : []));

function suggestedBy({ diagQuestionId, shortText }: Given): readonly number[] {
  const question = questions.find(({ id }) => id === diagQuestionId);
  return question?.answers.find((answer) => answer.shortText === shortText)?.suggests ?? [];
}

export const diagnosis: Operations = {
  '/job/getdiaggraph': forClient(() => done({ graph: { categories, questions: asked } })),

  '/job/getdiagdecision': forClient(({ answers }: { answers: readonly Given[] }) => {
    // The later an answer was given, the more it says about the problem.
    const suggested = new Set(answers.toReversed().flatMap(suggestedBy));
    const [decision, ...alternates] = [...suggested].flatMap((wanted) => {
      const service = bookable.find(({ productId }) => productId === wanted);
      return service ? { productId: wanted, name: service.name } : [];
    });
    return decision ? done({ decision, alternates }) : refused('NO_DECISION', 'This may be anything.');
  }),
};
