/*
 * Replays presses on a small question graph and compares the place reached, the answers that count
 * and the decision with a table. `walked` hands the walk returned by one step to the next,
 * beginning with `newWalk`.
 */
import type { DiagAnswer, DiagCategory, DiagGraph } from '../../core/records/diagnosis';
import { DiagWalk, hasEnded, newWalk, stepBack, withAnswer, withCategory } from './diag-walk';

const answer = (diagQuestionId: number, text: string, nextQuestions?: DiagAnswer['nextQuestions']) => ({
  text,
  shortText: text,
  diagQuestionId,
  nextQuestions,
});
const question = (id: number, ...answers: readonly DiagAnswer[]) => ({
  id,
  text: `${id}?`,
  shortText: `${id}`,
  answers,
});
/**
 * The keys of the next questions are category ids, with 0 for the rest. Answer "b" leads category
 * 7 to question 3, but 6 to question 2. Category 8 goes to 2 as well, because its own entry is 0.
 * Question 99 doesn't exist, so "lost" ends the walk, and "again" makes a loop.
 */
const questions: DiagGraph['questions'] = {
  1: question(
    1,
    answer(1, 'a', { 0: 2 }),
    answer(1, 'b', { 0: 2, 7: 3, 8: 0 }),
    answer(1, 'lost', { 0: 99 }),
  ),
  2: question(2, answer(2, 'c', { 0: 3 }), answer(2, 'd')),
  3: question(3, answer(3, 'e'), answer(3, 'again', { 0: 1 })),
};
const category = (id: number, diagQuestionId = 1): DiagCategory => ({
  id,
  category: `${id}`,
  text: `${id}`,
  shortText: `${id}`,
  diagQuestionId,
});
/**
 * Category 9 starts at the missing question 99, so its walk ends without an answer.
 */
const categories = [category(6), category(7), category(8), category(9, 99)];

/** Numbers choose a category, "back" goes back, and any other word is the answer to the present question. */
function walked(steps: string): DiagWalk {
  return steps.split(' ').reduce<DiagWalk>((walk, step) => {
    if (step === 'back') return stepBack(walk);
    const chosen = categories.find(({ id }) => `${id}` === step);
    if (chosen) return withCategory(walk, chosen, questions);
    const given = walk.path.at(-1)?.answers.find(({ text }) => text === step);
    if (!given) throw new Error(`${step} is no answer here`);
    const next = withAnswer(walk, given, questions);
    // A decision is added only when an answer ends the walk, and one that is already there is
    // kept. Later steps then show whether going back or answering differently drops it.
    const outcome = next.outcome ?? { decision: { productId: 1, name: 'Repair' } };
    return hasEnded(next) ? { ...next, outcome } : next;
  }, newWalk);
}

// Going back keeps the answers and the decision until something else is chosen. After "6 a c e",
// going back twice and pressing "c" again keeps all three answers, while "d" leaves "a d".
it.each([
  // The presses, the question that they lead to, the answers that count, and whether the decision is still valid.
  ['back', 'list', '', false],
  ['6 a c e', 'end', 'a c e', true],
  ['6 b', '2', 'b', false],
  ['7 b', '3', 'b', false],
  ['8 b', '2', 'b', false],
  ['6 lost', 'end', 'lost', true],
  ['9', 'end', '', false],
  ['6 a c e back back', '2', 'a c e', true],
  ['6 a c e back back c', '3', 'a c e', true],
  ['6 a c e back back d', 'end', 'a d', true],
  ['6 a c e back back back b', '2', 'b', false],
  ['6 a c e back back back back', 'list', 'a c e', true],
  ['6 a c e back back back back 6', '1', 'a c e', true],
  ['6 a c e back back back back 7', '1', '', false],
  ['6 a c again b', '2', 'b', false],
])('after %s: %s, with the answers "%s"', (steps, place, answers, isDecided) => {
  const walk = walked(steps);
  const present = walk.path.at(-1);
  expect(hasEnded(walk) ? 'end' : (present?.shortText ?? 'list')).toBe(place);
  expect(walk.responses.map((response) => response.answer.text).join(' ')).toBe(answers);
  expect(!!walk.outcome).toBe(isDecided);
});
