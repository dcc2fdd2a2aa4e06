import { own, type Spin } from '../../machine/answer.ts';
import { celebration } from '../../machine/kit/celebration.ts';
import { eachBet } from '../../machine/kit/each-bet.ts';
import { winMultiplierOf } from '../../machine/kit/win-multiplier.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { locked } from '../../machine/steps/panel.ts';
import { winWithoutJackpots } from '../../machine/steps/win-lines.ts';
import { isRecord, orEmpty } from '../../machine/wire/forms.ts';
import { anything, int, maybe, num } from '../../runtime/record.ts';
import type { Step } from '../../runtime/steps.ts';

/** So many wins bring an envelope. */
export const winsNeeded = 30;
export const sayings = 4;
export const envelopeScene = 'slot/popups/milestones/envelope.object';
export const envelope = 'milestones_envelope';

const milestones = own('milestones', { envelope: anything });
const content = orEmpty({ prize: num, saying: int });
/** Servers need not say what is in it. */
const envelopeIn = (spin: Spin) => {
  const { envelope: told } = milestones(spin);
  return told ? content(isRecord(told) ? told : undefined, 'envelope') : undefined;
};
/** What lines have won in a spin that brings an envelope. */
export const linesWin = (spin: Spin): number | undefined => {
  const multiplied = winMultiplierOf(spin);
  const told = envelopeIn(spin);
  return multiplied ? multiplied.originalWin : told && winWithoutJackpots(spin) - told.prize;
};

const progress = eachBet('milestonesProgress', maybe({ wins: int }));

const showCount = (wins: number | undefined) => setText(`${envelope}/value`, wins === undefined ? '' : `${wins}/${winsNeeded}`);
const init: Step<Slot> = (m) => showCount(progress.chosen(m)?.wins);

const show = ({ prize, saying }: { readonly prize: number; readonly saying: number }): Step<Slot> => [
  play(envelope, 'ready'),
  locked(
    celebration(envelopeScene, prize, {
      isStatic: prize === 0,
      opened: [set(`${envelopeScene}.inside`, prize ? 'money' : 'saying'), set(`${envelopeScene}.saying`, `saying_${saying % sayings}`)],
    }),
  ),
  set(envelope, 'default'),
];

/** Every win brings the next red envelope nearer, in which there is money and good advice. */
export const milestonesEnvelope = feature({
  play: {
    init: () => init,
    betChosen: () => init,
    // What is in it counts among the win, which comes next.
    beforeWinLines: (spin: Spin) => {
      const told = envelopeIn(spin);
      return told && [play(envelope, 'grow'), showCount(winsNeeded), show(told)];
    },
    afterWinLines: (spin: Spin) => [
      spin.win > 0 && !envelopeIn(spin) && play(envelope, 'grow'),
      showCount(progress.at(spin, spin.baseBet)?.wins),
    ],
    idle: () => init,
  },
  brings: { converters: [progress.keep] },
});
