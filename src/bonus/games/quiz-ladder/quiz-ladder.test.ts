/*
 * Checks the quiz ladder's rules without a stage: what an input means, which rung is paid in the
 * end, how server data of another shape is read, and which texts hold the live jackpots.
 */
import { expect, test } from 'vitest';
import { chosen } from '../../engine/input.ts';
import { isAnswerChoice, isFinalAnswerChoice, isWalkAwayChoice } from './choices.ts';
import { readQuiz, wonRungOf } from './model.ts';
import { ladderPanel, skins, walkAwayPanel } from './skins.ts';

test.each([
  [chosen(2, 'INTERACT'), 'marks'],
  [chosen(2), 'final'],
  [chosen(5, 'INTERACT'), 'final'],
  [chosen(4, 'INTERACT'), 'walks'],
  [chosen(4), ''],
  [chosen(-1), ''],
])('input %j: %s', (input, meaning) => {
  // The hits are joined, so an input with two meanings would give 'marks,final' and fail.
  const meanings = [isAnswerChoice(input) && 'marks', isFinalAnswerChoice(input) && 'final', isWalkAwayChoice(input) && 'walks'];
  expect(meanings.filter(Boolean).join()).toBe(meaning);
});

test.each([
  ['who goes home takes the rung on which they stand', 3, [], 3],
  ['so does who has reached the top', 7, ['WIN'], 7],
  ['a wrong answer leads down to where a prize stays', 3, ['LOSE', 'WIN'], 1],
  ['or to nothing', 0, ['WIN', 'LOSE'], -1],
])('%s', (_, gameRoundId, states, rung) => {
  // The place in the list serves as the answer's id. With rung 3 and a LOSE, the highest of the
  // rungs 1 and 4 not above 3 is 1.
  expect(wonRungOf(readQuiz({ gameRoundId, answeredItems: states.map((state, id) => ({ id, state })) }))).toBe(rung);
});

test('rungs and answers may come in the form of other games', () => {
  const quiz = readQuiz({
    combinations: [{ combinationId: 3, rewards: [{ type: 'COINS', value: 500 }] }],
    items: [{ itemId: 2, info: { probability: 40, isHidden: true } }],
  });
  expect([quiz.combinations, quiz.items]).toEqual([
    [{ id: 3, type: 'COINS', value: 500 }],
    [{ id: 2, state: 'DEFAULT', probability: 40, isHidden: true }],
  ]);
});

test('live jackpots stand in the texts of their rungs, in both editions of the machine', () => {
  const { jackpotPrefix: p } = skins[1];
  // The ids count from grand downwards while the rungs count upwards, so 0 belongs to rung 7 and 2
  // to rung 1.
  expect(ladderPanel(skins[1]).texts).toMatchObject({ [`${p}0`]: 'txt_7', [`${p}1`]: 'txt_4', [`${p}gq2`]: 'txt_1' });
  expect(Object.keys(walkAwayPanel(skins[1]).texts)).toEqual([`${p}1`, `${p}gq1`, `${p}2`, `${p}gq2`]);
});
