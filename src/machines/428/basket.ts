import { wonBesideLines } from '../../machine/answer.ts';
import { celebration } from '../../machine/kit/celebration.ts';
import { flyCopies } from '../../machine/kit/flying-icons.ts';
import { meter } from '../../machine/kit/meter.ts';

/** Scatters that also fly into the basket. */
export const triggerProgressIcons = [14, 15, 16] as const;
export const winScene = 'slot/popups/progress/win/scene.object';
export const size = 15;
export const prize = 8; // bets

export const basket = meter({
  name: 'basket',
  perBet: true,
  icons: triggerProgressIcons,
  during: ['spin', 'freeSpin'],
  prizes: { [size]: { bets: prize } },
  reach: flyCopies,
  needsTelling: true,
  moveMs: 20,
  whenFull({ spin }) {
    const paid = wonBesideLines(spin);
    return paid > 0 && celebration(winScene, paid);
  },
});
