/** The next question after an answer, by category. 0 stands for all other categories. */
type NextQuestions = Readonly<Record<number, number>>;

/**
 * An answer can lead to another question, suggest products or show a text, and these can be
 * combined. "Nothing at all" suggests the battery and still leads to question 102. An answer with
 * none of the three, such as "No" to the jump start, just ends the questions.
 */
interface Answer {
  readonly text: string;
  readonly shortText: string;
  readonly description?: string;
  /**
   * Left out where the questions end with this answer. The values must be ids of entries in
   * `questions`; they are plain numbers, so the compiler does not notice an id that does not
   * exist.
   */
  readonly nextQuestions?: NextQuestions;
  /** What the customer reads when this answer leads to no service. */
  readonly info?: string;
  /** The products that this answer suggests, the likeliest first. The client does not see them. */
  readonly suggests?: readonly number[];
}

/**
 * One step of the diagnosis. Several answers can lead to the same question, so its text must make
 * sense after each of them.
 */
interface Question {
  /**
   * The target of `diagQuestionId` and of the values in `nextQuestions`. Whoever changes an id
   * must change it in those places too.
   */
  readonly id: number;
  readonly text: string;
  readonly shortText: string;
  readonly answers: readonly Answer[];
}

/**
 * Names for the product ids used in `suggests`. A misspelled name fails to compile, while a wrong
 * bare number would pass unnoticed.
 */
const product = {
  diagnostic: 10,
  engineLight: 14,
  caliper: 25,
  brakeInspection: 26,
  battery: 31,
  alternator: 120,
  starter: 121,
  waterPump: 130,
  radiator: 131,
  thermostat: 132,
  belt: 133,
  struts: 150,
  bearing: 151,
  axle: 160,
};

export const categories = [
  {
    id: 1,
    category: 'starting',
    text: "My car won't start",
    shortText: "Won't start",
    tags: ['dead', 'crank', 'battery', 'click'],
    diagQuestionId: 101,
  },
  {
    id: 2,
    category: 'brakes',
    text: 'Something is wrong with my brakes',
    shortText: 'Brakes',
    tags: ['squeal', 'grinding', 'pedal', 'stop'],
    diagQuestionId: 201,
  },
  {
    id: 3,
    category: 'noise',
    text: 'My car makes a strange noise',
    shortText: 'Noise',
    tags: ['sound', 'squeak', 'hum', 'click', 'knock'],
    diagQuestionId: 301,
  },
  {
    id: 4,
    category: 'overheating',
    text: 'My engine gets too hot',
    shortText: 'Overheating',
    tags: ['temperature', 'steam', 'coolant'],
    diagQuestionId: 401,
  },
  {
    id: 5,
    category: 'warning lights',
    text: 'A warning light is on',
    shortText: 'Warning light',
    tags: ['dashboard', 'check engine', 'lamp'],
    diagQuestionId: 501,
  },
].map((category) => ({ ...category, tags: category.tags.map((tag) => ({ tag })) }));

/**
 * The questions form a graph linked by ids, so their order in this array does not decide which
 * comes next. Questions 101, 201, 301, 401 and 501 open a category, while 102, 202 and 601 are
 * reached only through answers. Someone whose brake light is on goes from 501 to 202, the same
 * question that follows squealing brakes in 201. None of the three follow-up questions leads any
 * further, so a path has at most two questions and cannot loop. A new link back to an earlier
 * question would end that.
 */
export const questions: readonly Question[] = [
  {
    id: 101,
    text: 'What happens when you turn the key or press the button?',
    shortText: 'When starting',
    answers: [
      {
        text: 'Nothing at all',
        shortText: 'Nothing',
        nextQuestions: { 0: 102 },
        suggests: [product.battery],
      },
      {
        text: 'It clicks',
        description: 'once or many times, but the engine does not turn',
        shortText: 'Clicks',
        nextQuestions: { 0: 102 },
        suggests: [product.starter, product.battery],
      },
      {
        text: 'The engine turns but does not start',
        shortText: 'Turns, no start',
        nextQuestions: { 0: 601 },
        suggests: [product.diagnostic],
      },
    ],
  },
  {
    id: 102,
    text: 'Did a jump start help?',
    shortText: 'Jump start',
    answers: [
      { text: 'Yes, but the battery went flat again', shortText: 'Helped', suggests: [product.alternator] },
      { text: 'No', shortText: 'No help' },
      { text: 'I have not tried', shortText: 'Not tried' },
    ],
  },
  {
    id: 201,
    text: 'What do you notice when you brake?',
    shortText: 'When braking',
    answers: [
      { text: 'Squealing or grinding', shortText: 'Noise', nextQuestions: { 0: 202 } },
      { text: 'The steering wheel or the pedal shakes', shortText: 'Shaking', nextQuestions: { 0: 202 } },
      {
        text: 'The pedal feels soft',
        shortText: 'Soft pedal',
        info: 'Please do not drive the car until a technician has looked at the brakes.',
      },
    ],
  },
  {
    id: 202,
    text: 'Where does it come from?',
    shortText: 'Where',
    answers: [
      { text: 'The front', shortText: 'Front', suggests: [product.brakeInspection, product.caliper] },
      { text: 'The rear', shortText: 'Rear', suggests: [product.brakeInspection, product.caliper] },
      { text: "I can't tell", shortText: 'Unknown', suggests: [product.brakeInspection, product.caliper] },
    ],
  },
  {
    id: 301,
    text: 'When do you hear it?',
    shortText: 'Heard',
    answers: [
      { text: 'Over bumps', shortText: 'Over bumps', suggests: [product.struts] },
      { text: 'In tight turns', shortText: 'In turns', suggests: [product.axle, product.bearing] },
      { text: 'More with the speed', shortText: 'With speed', suggests: [product.bearing] },
      { text: 'When the engine starts', shortText: 'At start', suggests: [product.belt] },
      { text: 'All the time', shortText: 'Always', nextQuestions: { 0: 601 } },
    ],
  },
  {
    id: 401,
    text: 'Have you seen coolant under the car?',
    shortText: 'Coolant leak',
    answers: [
      { text: 'Yes', shortText: 'Yes', suggests: [product.waterPump, product.radiator] },
      { text: 'No', shortText: 'No', suggests: [product.thermostat, product.waterPump] },
    ],
  },
  {
    id: 501,
    text: 'Which light is it?',
    shortText: 'Light',
    answers: [
      { text: 'Battery', shortText: 'Battery', suggests: [product.alternator, product.battery] },
      { text: 'Brakes', shortText: 'Brakes', nextQuestions: { 0: 202 } },
      {
        text: 'Check engine',
        shortText: 'Check engine',
        nextQuestions: { 0: 601 },
        suggests: [product.engineLight],
      },
      {
        text: 'Another one',
        shortText: 'Other',
        info: 'A technician reads the fault codes and tells you what the light means.',
      },
    ],
  },
  {
    id: 601,
    text: 'How long have you had this problem?',
    shortText: 'Since',
    answers: [
      { text: 'Since today', shortText: 'Today' },
      { text: 'For some days', shortText: 'Days' },
      { text: 'For longer', shortText: 'Longer' },
    ],
  },
];
