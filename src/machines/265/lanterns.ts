import type { RoundAnswer, RoundMoment } from '../../bonus/rounds/api.ts';
import { miniGame265 } from '../../bonus/rounds/mini-games.ts';
import { leadsToGame } from '../../machine/answer.ts';
import type { Spin } from '../../machine/answer.ts';
import { playRounds, round } from '../../machine/kit/bonus-round.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

export const [name, scene] = ['lanterns', 'bonus/round0/scene.object'] as const;
export const lanternCount = 12;

/** What a lantern holds: free spins, or more picks. */
interface Lantern {
  readonly lantern: number;
  readonly type: 'FREE_SPINS' | 'PICKS';
  readonly amount: number;
}
interface LanternStep {
  readonly picks: number; // left, at the start; later those that the lantern adds
  readonly freeSpins: number;
  readonly lit: readonly Lantern[];
  readonly others: readonly Lantern[]; // told with the last pick
}

export function lanternStep(
  answer: RoundAnswer,
  moment: RoundMoment,
  gone: ReadonlySet<number> = new Set(answer.userChoices),
): LanternStep {
  if (moment === 'start' || moment === 'restore') {
    const { picks, freeSpins, lanterns: found, icons, types } = miniGame265.restore(answer);
    return { picks, freeSpins, lit: found.map((lantern, i) => ({ lantern, type: types[i]!, amount: icons[i]! })), others: [] };
  }
  const { lantern, type, amount, icons, types } = miniGame265.click(answer);
  const isClosed = (other: number) => other !== lantern && !gone.has(other);
  return {
    picks: type === 'PICKS' ? amount : 0,
    freeSpins: type === 'FREE_SPINS' ? amount : 0,
    lit: [{ lantern, type, amount }],
    others: icons.flatMap((value, other) =>
      isClosed(other) ? [{ lantern: other, type: types[other]!, amount: Math.trunc(Math.abs(value)) }] : [],
    ),
  };
}

const node = (id: string) => `${scene}.${id}`;
const show = (prefix: '' | 'dim_') => (found: Lantern) => [
  setText(node(`item_${found.lantern}.value`), `+${found.amount}`),
  play(node(`item_${found.lantern}`), prefix + found.type),
];

function playLanterns(first: Spin, isNext: (spin: Spin) => boolean): Step<Slot> {
  let [picks, freeSpins] = [0, 0];
  const count = () => [setText(node('txt_picks'), picks), setText(node('txt_freeSpins'), freeSpins)];
  const begin = (step: LanternStep) => {
    ({ picks, freeSpins } = step);
    return [count(), par(...step.lit.map(show('')))];
  };
  return round<LanternStep>({
    scene,
    model: lanternStep,
    opens: ({ lit }) => lit.map(({ lantern }) => lantern),
    items: Array.from({ length: lanternCount }, (_, i) => `item_${i}`),
    start: begin,
    restore: begin,
    picked: () => setText(node('txt_picks'), --picks),
    answered: (step) => {
      picks += step.picks;
      freeSpins += step.freeSpins;
      const counter = step.freeSpins ? 'freeSpins' : 'picks';
      return [
        step.lit.map(show('')),
        count(),
        set(node(counter), 'more'),
        step.others.length > 0 && [par(...step.others.map(show('dim_'))), wait(1400)],
      ];
    },
  })(first, isNext);
}

/** The player lights lanterns as long as they have picks, and so collects the free spins that follow. */
export const lanterns = feature({
  when: leadsToGame(name),
  play: { bonus: playRounds(name, { 0: playLanterns }) },
  brings: { miniGame: name },
});
