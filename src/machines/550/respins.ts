import { own, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { add, play, playSound, remove, set, stopSound } from '../../machine/screen.ts';
import { money } from '../../machine/steps/money.ts';
import { text } from '../../runtime/record.ts';

export const maxRespinsCount = 3;
export const counterStates = 'respin_word';
export const explosions = ['explosion_left', 'explosion_right'] as const;

/** One spin or several; both ends of the counter burst when all are there again. */
const updateCounter = (count: number) => [
  set(counterStates, count === 1 ? 'spin' : 'spins'),
  count === maxRespinsCount && explosions.map((node) => set(node, 'show')),
];

export const canoe = 'slot/popups/allAboard/scene.object';
const call = 'sound_allAboard';
/** A canoe comes for the player. The call lasts as long as its way. */
const allAboard = [add(canoe), playSound(call), play(`${canoe}.timer`, 'soundDuration'), stopSound(call), remove(canoe)];

export const crossing = feature({
  play: {
    respinsBegin: (spin: Spin) => [allAboard, updateCounter(spin.respins.left)],
    respinsRestore: (spin) => updateCounter(spin.respins.left),
    beforeReelsStart: (spin) => spin.next === 'respin' && updateCounter(spin.respins.left - 1),
    afterReelsStop: (spin) => spin.was === 'respin' && updateCounter(spin.respins.left),
  },
  brings: { sounds: { [call]: '550/all-aboard' } },
});

/** The last respin leaves the win box alone until its coins have been collected. */
export const isLastRespin = ({ was, next }: Spin): boolean => was === 'respin' && next !== 'respin';
export const totalAfterRespins = feature({ when: isLastRespin, play: { respinsEnd: () => money.catchUp } });

const newWinType = own('newWinType', text);
const plain = new Set(['', 'NORMAL', 'NONE']);
/** What all respins together have brought, where the server thinks it great. */
export function customWin(spin: Spin): { isEnabled: boolean; winAmount: number } {
  const winAmount = spin.freeSpins.initialWin || spin.total;
  return { winAmount, isEnabled: (winAmount > 0 && !plain.has(spin.winType)) || !plain.has(newWinType(spin)) };
}
