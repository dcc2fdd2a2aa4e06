import { areaOf, cellOf, cells, keyOf, ownLike, type Spin, triggers } from '../../machine/answer.ts';
import { columnsIn, iconIn } from '../../machine/kit/detectors.ts';
import { jackpots, jackpotsOf, jackpotsWon, jackpotWon, usualTiers } from '../../machine/kit/jackpots.ts';
import { feature } from '../../machine/machine.ts';
import { topMostHolder } from '../../machine/presentation.ts';
import { add, flight, play, remove, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { money } from '../../machine/steps/money.ts';
import { locked } from '../../machine/steps/panel.ts';
import { jackpotsIn } from '../../machine/steps/win-lines.ts';
import { readable } from '../../machine/wire/forms.ts';
import { sum } from '../../runtime/numbers.ts';
import { list, num, text } from '../../runtime/record.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

/** One with a multiplier, and one of gold. */
export const [blueDie, goldDie] = [12, 13] as const;
export const dieScene = 'slot/popups/dice/die.object';
export const totalScene = 'slot/popups/dice/total.object';

const sentDice = ownLike('dice', ['position', 'winType'], list({ position: text, winType: text, value: num }));
const kinds = { [blueDie]: 'multiplier', [goldDie]: 'jackpot' } as const;

/** Where the server doesn't tell them, they are those on the reels, and roll without a number. */
const diceOnReels = (spin: Spin) =>
  spin.was === 'start' || spin.triggers.some(({ triggerType }) => triggerType === 'EXTENDED_ICON_INFO')
    ? []
    : cells(spin, blueDie, goldDie).map((cell) => ({
        position: keyOf(cell),
        type: kinds[iconIn(spin, cell) as keyof typeof kinds],
        value: 0,
      }));

/** What lies on the reels, as a trigger on them. */
function diceTrigger(spin: Spin): Partial<Spin> {
  const told = readable(sentDice(spin), ({ position, winType, value }) => ({ position: keyOf(cellOf(position)), type: winType, value }));
  const values = told.length > 0 ? told : diceOnReels(spin);
  if (values.length === 0) return {};
  const trigger = {
    triggerId: 0,
    triggerType: 'EXTENDED_ICON_INFO',
    winType: 'CHANGE_ICON',
    values,
    targetId: 0,
    targetType: 'VIEW_REELS',
  };
  return { triggers: [...spin.triggers, trigger] };
}

const iconInfos = triggers('EXTENDED_ICON_INFO', { position: text, type: text, value: num });
const initialWins = triggers('INITIAL_WIN_INFO', num);
const multipliedWins = triggers('MULTIPLIED_WIN_INFO', num);

type Told = Pick<Spin, 'triggers' | 'win' | 'jackpots'>;

/** The dice of an answer and what they have changed. Other marks on icons are no dice. */
export function diceIn(spin: Told) {
  const all = iconInfos(spin).filter(({ type }) => type === 'multiplier' || type === 'jackpot');
  const has = (wanted: string) => all.some(({ type }) => type === wanted);
  const written = sum(all.map(({ type, value }) => (type === 'multiplier' ? value : 0)));
  const jackpotWin = jackpotsIn(spin);
  // Where a server tells only the dice, the whole win tells the rest.
  const initialWin = all.length === 0 ? spin.win : (initialWins(spin)[0] ?? Math.round((spin.win - jackpotWin) / (written || 1)));
  const multipliedWin = multipliedWins(spin)[0] ?? Math.max(0, spin.win - jackpotWin - initialWin);
  return {
    all,
    multiplier: written || (has('multiplier') && initialWin > 0 ? Math.round((initialWin + multipliedWin) / initialWin) : 0),
    initialWin,
    isMultiple: all.length > 1,
    showsMultiplier: has('multiplier') && multipliedWin > 0,
    showsJackpot: has('jackpot') && jackpotWin > 0,
  };
}

const nodeOf = (position: string) => `die_${position}`;

/** It rolls where it lies, and shows its number. */
const roll = ({ position, type, value }: { position: string; type: string; value: number }, i: number): Step<Slot> => [
  wait(180 * i),
  add(dieScene, { as: nodeOf(position), on: position, holder: topMostHolder }),
  setText(`${nodeOf(position)}.value`, type !== 'multiplier' ? '★' : value > 0 ? `×${value}` : ''),
  play(nodeOf(position), type),
];

/** Several dice are added up in the middle of the reels. */
const multiply =
  ({ all, multiplier, isMultiple }: ReturnType<typeof diceIn>): Step<Slot> =>
  ({ spin }) => {
    const from = isMultiple ? areaOf(columnsIn(spin).flat()) : all[0]!.position;
    return flight(totalScene, { from, to: 'win', texts: { value: `×${multiplier}` }, before: isMultiple ? 'add' : 'show' });
  };

const { beforeWinLines: _, ...plates } = jackpots(usualTiers, { fallsByLuck: false });
/** The dice say when a jackpot is told. */
export const jackpotPlates = plates;

/** The lines are shown first, as they pay without the dice. Then the dice roll. */
export const dice = feature({
  model: diceIn,
  play: {
    duringWinLines: ({ all, initialWin }) => all.length > 0 && money.countUp(initialWin),
    afterWinLines: (now, { spin, machine }) =>
      now.all.length > 0 && [
        locked(
          par(...now.all.map(roll)),
          now.showsMultiplier && multiply(now),
          now.showsJackpot && jackpotsWon(spin, jackpotsOf(machine)).map(({ tier, win }) => jackpotWon(tier, win)),
          now.all.map(({ position }) => remove(nodeOf(position))),
        ),
        money.catchUp,
      ],
  },
  takes: [blueDie, goldDie],
  brings: {
    converters: [diceTrigger],
    pictures: { [blueDie]: '543-blue-die', [goldDie]: '543-gold-die' },
    panel: {
      total: (spin) => (diceIn(spin).all.length > 0 ? undefined : spin.total),
      linesWin: (spin) => (diceIn(spin).all.length > 0 ? diceIn(spin).initialWin : undefined),
    },
  },
});
