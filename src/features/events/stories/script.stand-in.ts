/** The story of the missing letter, which is told on the mail train. Its words stand in the texts, by step and line. */

import { coinsAndGems, type Items } from '../../../stand-in/inventory.ts';
import type { Mood } from './theme.ts';

interface Way {
  readonly to: string;
  readonly picture: string;
  /** It is locked until it is bought. */
  readonly gems?: number;
  readonly flames?: number;
}
interface Scene {
  readonly place: string;
  readonly lines: readonly (readonly [who: string, mood: Mood])[];
  readonly choices: readonly Way[];
}
export const cast = ['finch', 'countess', 'pip', 'bolt', 'cook'] as const;

export const script: Readonly<Record<string, Scene>> = {
  platform: {
    place: 'platform',
    lines: [
      ['finch', 'talks'],
      ['pip', 'default'],
      ['finch', 'frowns'],
      ['finch', 'talks'],
    ],
    choices: [
      { to: 'dining', picture: 'soup' },
      { to: 'mailcar', picture: 'mail' },
    ],
  },
  dining: {
    place: 'dining',
    lines: [
      ['countess', 'laughs'],
      ['finch', 'talks'],
      ['countess', 'talks'],
      ['finch', 'frowns'],
    ],
    choices: [
      { to: 'recipe', picture: 'trust' },
      { to: 'hat', picture: 'hat', flames: 10 },
    ],
  },
  mailcar: {
    place: 'mailcar',
    lines: [
      ['bolt', 'talks'],
      ['pip', 'startles'],
      ['finch', 'talks'],
    ],
    choices: [
      { to: 'kittens', picture: 'bag' },
      { to: 'recipe', picture: 'list', gems: 15 },
    ],
  },
  recipe: {
    place: 'dining',
    lines: [
      ['cook', 'startles'],
      ['cook', 'talks'],
      ['finch', 'laughs'],
      ['cook', 'laughs'],
    ],
    choices: [{ to: 'end', picture: 'soup' }],
  },
  hat: {
    place: 'dining',
    lines: [
      ['countess', 'laughs'],
      ['finch', 'startles'],
      ['countess', 'talks'],
      ['countess', 'laughs'],
    ],
    choices: [{ to: 'end', picture: 'hat' }],
  },
  kittens: {
    place: 'mailcar',
    lines: [
      ['pip', 'default'],
      ['finch', 'startles'],
      ['bolt', 'talks'],
      ['finch', 'laughs'],
    ],
    choices: [{ to: 'end', picture: 'bag' }],
  },
};

const coins =
  (bets: number, gems = 0): Items =>
  (player) =>
    coinsAndGems(player, bets, gems);
/** What its last page brings. */
export const endings: Readonly<Record<string, Items>> = { recipe: coins(40, 25), hat: coins(60, 10), kittens: coins(30, 20) };
/** Wins between two steps. */
export const winsToNext = [8, 14] as const;
