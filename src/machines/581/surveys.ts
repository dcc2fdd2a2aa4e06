/** What a hundred people of the sea have answered, and how many of them. */
export interface Survey {
  readonly text: string;
  readonly answers: readonly (readonly [text: string, score: number])[];
}

export const surveys: readonly Survey[] = [
  {
    text: 'Name something that sailors fear',
    answers: [
      ['Storms', 36],
      ['Sirens', 24],
      ['Sharks', 18],
      ['Reefs', 13],
      ['No tea', 9],
    ],
  },
  {
    text: 'Name something found in a shell',
    answers: [
      ['A pearl', 41],
      ['A snail', 28],
      ['The sea', 19],
      ['Sand', 12],
    ],
  },
  {
    text: 'What does a mermaid comb with?',
    answers: [
      ['A comb', 33],
      ['A fork', 27],
      ['Coral', 20],
      ['A crab', 12],
      ['Nothing', 8],
    ],
  },
  {
    text: 'Name something the tide lifts',
    answers: [
      ['Boats', 38],
      ['Water', 30],
      ['Seaweed', 20],
      ['Prices', 12],
    ],
  },
  {
    text: 'Why did the temple sink?',
    answers: [
      ['Floods', 34],
      ['A quake', 26],
      ['Angry gods', 22],
      ['Bad floor', 11],
      ['For fun', 7],
    ],
  },
];

/** Of the free spins. */
export const greatSurvey: Survey = {
  text: 'What would you ask the sea for?',
  answers: [
    ['Gold', 26],
    ['Calm', 20],
    ['Fish', 16],
    ['A ride', 12],
    ['Wind', 10],
    ['Fame', 7],
    ['Pearls', 5],
    ['A towel', 4],
  ],
};
