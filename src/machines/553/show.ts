import { cellOf, keyOf, type Spin } from '../../machine/answer.ts';
import { InternalSlot } from '../../machine/api.ts';
import { sendEvent } from '../../machine/kit/bus.ts';
import { grabGoesOn, inGrab } from '../../machine/kit/coin-grab-model.ts';
import { coinAt, coinsByIcon, coinsOf } from '../../machine/kit/coins.ts';
import { iconIn, isNextSpinCoinGrab } from '../../machine/kit/detectors.ts';
import { feature } from '../../machine/machine.ts';
import { play, playSound, replaceIcon, set, stopSound } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { panel } from '../../machine/steps/panel.ts';
import { range } from '../../runtime/numbers.ts';
import { par, type Step } from '../../runtime/steps.ts';
import { cashIcons, fastCashGlowIconIndexes, fakeIconId, jackpotIcons, tip } from './icons.ts';

/** Lamps on a line above the reels: one for each coin of a full roof. */
export const lamps = 15;
/** So many coins let everybody look at the highest jackpot, and make the reels sound faster. */
const nearlyFull = 9;

/** All that is to be seen after the reels have stopped plays on one channel, one thing after the other. */
const channel = 'rooftopCGAnimation';
const queued = (step: Step<Slot>): Step<Slot> => step && ((m) => m.channels.add(channel, step));

const heldOn = (spin: Spin): number => {
  const roof = spin.toSpin[0] ?? 0;
  return coinsOf(spin).filter(({ position }) => !inGrab(spin) || cellOf(position).field === roof).length;
};
const fresh = (spin: Spin): string[] => {
  const before = new Set(inGrab(spin) ? coinsOf(spin.before).map(({ position }) => position) : []);
  return coinsOf(spin).flatMap(({ position }) => (before.has(position) ? [] : position));
};
const light = (spin: Spin, state: 'intro' | 'shine') =>
  range(lamps).map((lamp) => set(`lamp_${lamp}`, lamp < heldOn(spin) ? state : 'default'));
const emphasize = (spin: Spin) => grabGoesOn(spin) && heldOn(spin) >= nearlyFull && play('jackpot_grand', 'fed');
const spinSound = (spin: Spin) => (heldOn(spin) >= nearlyFull ? 'respin_reels_fast' : 'respin_reels');

/** A saxophone calls for the coin grab, and lamps on the roof count its coins. */
export const rooftopShow = feature({
  play: {
    init: (spin) => grabGoesOn(spin) && [queued(light(spin, 'intro')), queued(emphasize(spin))],
    // Respins are too exciting to be cut short.
    duringReelsStop: (spin) => inGrab(spin) && panel.off,
    duringReelsStart: (spin) => grabGoesOn(spin) && playSound(spinSound(spin)),
    afterReelsStop: (spin) => [
      inGrab(spin) && [stopSound('respin_reels'), stopSound('respin_reels_fast')],
      isNextSpinCoinGrab(spin) && queued(play('saxophone', 'riff')),
      inGrab(spin) &&
        fresh(spin).length > 0 && [queued(light(spin, 'shine')), queued(par(...fresh(spin).map((cell) => play(coinAt(cell), 'twinkle'))))],
      inGrab(spin) && queued(emphasize(spin)),
      (m) => m.channels.finished(channel),
    ],
    respinsEnd: (spin) =>
      inGrab(spin) && [sendEvent(InternalSlot.closeJackpotPopups), range(lamps).map((lamp) => set(`lamp_${lamp}`, 'default'))],
  },
  brings: { sounds: { respin_reels: 'reels-loop', respin_reels_fast: 'speed-up-loop' } },
});

/** Listed after the coin grab: the lamps go on when its popup has closed. */
export const lampsOfRoof = feature({ play: { respinsBegin: (spin) => grabGoesOn(spin) && light(spin, 'intro') } });

/** Whether the reels of the game alone have turned. */
const isBaseGame = ({ playing }: Pick<Spin, 'playing'>): boolean => playing.length === 1 && playing[0] === 0;

/** What a coin carries comes to light when the coin grab begins. */
export const hiddenGlow = feature({
  play: {
    respinsBegin: (spin) =>
      isBaseGame(spin) &&
      coinsOf(spin).flatMap(({ position }) => {
        const cell = cellOf(position);
        const icon = iconIn(spin, cell);
        return fastCashGlowIconIndexes.includes(icon) ? [replaceIcon(cell, icon), play(keyOf(cell), 'win')] : [];
      }),
  },
  takes: [...cashIcons, fakeIconId],
  brings: {
    converters: [coinsByIcon({ bets: { [tip]: 1 }, jackpots: jackpotIcons })],
    stops: [
      (icons, spin) =>
        isBaseGame(spin) ? icons.map((lines) => lines.map((icon) => (fastCashGlowIconIndexes.includes(icon) ? fakeIconId : icon))) : icons,
    ],
    pictures: {
      [tip]: '553-tip',
      [fakeIconId]: '553-dark-tip',
      ...Object.fromEntries(Object.entries(jackpotIcons).map(([icon, tier]) => [icon, `553-${tier}-tip`])),
    },
  },
});
