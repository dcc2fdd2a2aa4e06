import { wonJackpot } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { set } from '../../machine/screen.ts';
import { wait } from '../../runtime/steps.ts';

export const highlightingAnimationId = 'jp_panelAnticipation';

const highlight = ({ state, isWinHighlight }: { state: 'anticipation' | 'win'; isWinHighlight: boolean }) => [
  set(highlightingAnimationId, 'default'),
  set(highlightingAnimationId, state),
  isWinHighlight && wait(1600),
];

/** The jackpots glow while one of them may be won. */
export const jackpotAnticipation = feature({
  when: ({ next }) => next === 'bonus',
  play: { bonus: () => highlight({ state: 'anticipation', isWinHighlight: false }) },
});
/** List it after the game that brings them. */
export const jackpotHighlight = feature({
  play: {
    bonus: (spin) => wonJackpot(spin) && highlight({ state: 'win', isWinHighlight: true }),
    idle: () => set(highlightingAnimationId, 'default'),
    freeSpinsBegin: () => set(highlightingAnimationId, 'default'),
  },
});
