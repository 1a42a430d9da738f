/*
 * Tests how the wizard service handles decisions that arrive late, are missing or fail. Each test
 * starts at the only question of a small graph and holds back the replies, so it can choose their
 * order.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BookingAnswers } from '../stored/booking-answers';
import { DiagWizardService } from './diag-wizard.service';

/**
 * These answers have no `nextQuestions`, so `withAnswer` looks up question 0. The graph has none,
 * the path ends with null, and one answer is enough to request a decision.
 */
const answers = ['Soft', 'Hard'].map((text) => ({
  text,
  shortText: text,
  diagQuestionId: 2,
  info: `${text} is bad`,
}));
const graph = {
  categories: [{ id: 1, category: 'brakes', text: 'Brakes', shortText: 'Brakes', diagQuestionId: 2 }],
  questions: { 2: { id: 2, text: 'How?', shortText: 'How', answers } },
};

async function atTheQuestion() {
  TestBed.configureTestingModule({ providers: [BookingAnswers, DiagWizardService] });
  const wizard = TestBed.inject(DiagWizardService);
  const backend = TestBed.inject(HttpTestingController);
  // The resource sends its request only when its effect runs, so there would be nothing to expect
  // without this tick.
  TestBed.tick();
  backend.expectOne(({ url }) => url.endsWith('/job/getdiaggraph')).flush({ responseCode: 100, graph });
  // Waits until the graph has its value, because `setCategory` does nothing without it.
  await TestBed.inject(ApplicationRef).whenStable();
  wizard.setCategory('brakes');
  const decision = () => backend.expectOne(({ url }) => url.endsWith('/job/getdiagdecision'));
  return { wizard, decision };
}

it('ignores a decision about answers that the customer has changed in the meantime', async () => {
  const { wizard, decision } = await atTheQuestion();
  const [soft, hard] = answers;
  const former = wizard.answerQuestion(soft);
  const late = decision();
  expect(late.request.body).toEqual({ categoryId: 1, answers: [{ ...soft, selected: true }] });
  void wizard.prevStep();
  const present = wizard.answerQuestion(hard);
  const current = decision();
  late.flush({ responseCode: 100, decision: { productId: 1, name: 'Pedal' } });
  await former;
  // The late reply is in, but it must not count as an outcome for the new answer.
  expect(wizard.busy()).toBe(true);
  current.flush({ responseCode: 100, decision: { productId: 2, name: 'Caliper' } });
  await present;
  expect(wizard.walk().outcome?.decision?.name).toBe('Caliper');
});

it.each([
  ['is undecided', { responseCode: 320 }, 200, 'Soft is bad'],
  ['refuses', { responseCode: 200 }, 200, undefined],
  ['fails', {}, 500, undefined],
])(
  'stops waiting when the backend %s, and asks again when the customer continues',
  async (_, reply, status, info) => {
    const { wizard, decision } = await atTheQuestion();
    const answered = wizard.answerQuestion(answers[0]);
    decision().flush(reply, { status, statusText: 'Reply' });
    await answered;
    expect(wizard.busy()).toBe(false);
    // Even an empty outcome ends the waiting, as `busy` only looks for its presence.
    expect(wizard.walk().outcome).toEqual(info ? { info } : {});
    // `stepBack` drops an outcome without a decision. The same answer must therefore send a second
    // request, or the last `decision()` throws.
    void wizard.prevStep();
    void wizard.answerQuestion(answers[0]);
    decision();
  },
);
