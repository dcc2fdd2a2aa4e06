import { own, type Spin } from '../../machine/answer.ts';
import { celebration } from '../../machine/kit/celebration.ts';
import { eachBet } from '../../machine/kit/each-bet.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, text } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { locked } from '../../machine/steps/panel.ts';
import { int, maybe, num } from '../../runtime/record.ts';
import type { Step } from '../../runtime/steps.ts';

/** So many wins bring an envelope. */
export const winsNeeded = 30;
export const sayings = 4;
export const envelopeScene = 'slot/popups/milestones/envelope.object';
export const envelope = 'milestones_envelope';

const milestones = own('milestones', { envelope: maybe({ prize: num, saying: int }) });
export const progress = eachBet('milestonesProgress', { wins: maybe(int) });

const showCount = (wins: number | undefined) => text(`${envelope}/value`, wins === undefined ? '' : `${wins}/${winsNeeded}`);
const init: Step<Slot> = (m) => showCount(progress.chosen(m).wins);

const show = ({ prize, saying }: { readonly prize: number; readonly saying: number }): Step<Slot> => [
  play(envelope, 'ready'),
  locked(celebration(envelopeScene, prize, { opened: set(`${envelopeScene}.saying`, `saying_${saying % sayings}`) })),
  set(envelope, 'default'),
];

/** Every win brings the next red envelope nearer, in which there is money and good advice. */
export const milestonesEnvelope = feature({
  play: {
    init: () => init,
    betChosen: () => init,
    // What is in it counts among the win, which comes next.
    beforeWinLines: (spin: Spin) => {
      const told = milestones(spin).envelope;
      return told && [play(envelope, 'grow'), showCount(winsNeeded), show(told)];
    },
    afterWinLines: (spin: Spin) => [
      spin.win > 0 && !milestones(spin).envelope && play(envelope, 'grow'),
      showCount(progress.at(spin, spin.baseBet).wins),
    ],
    idle: () => init,
  },
  brings: { converters: [progress.keep] },
});
