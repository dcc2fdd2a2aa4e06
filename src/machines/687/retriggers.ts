import { cells, keyOf, type Spin } from '../../machine/answer.ts';
import { respinsLeft } from '../../machine/kit/respin-counter.ts';
import { feature } from '../../machine/machine.ts';
import { flight, play } from '../../machine/screen.ts';
import { cheer } from '../../machine/steps/win-lines.ts';
import { par } from '../../runtime/steps.ts';

/** Icons that bring more respins, and how many. One without a number is only there to be seen. */
const retriggerValues: Readonly<Record<number, number>> = { 13: 1, 14: 2 };
export const retriggerIcons = [13, 14] as const;
export const moreScene = 'slot/coinGrab/more.object';

/** By field: how many more respins it has brought. */
export function retriggers(spin: Pick<Spin, 'fields' | 'playing'>) {
  const active = cells(spin, ...retriggerIcons);
  const amounts = new Map<number, number>();
  for (const { field, reel, line } of active.toSorted((a, b) => a.field - b.field))
    amounts.set(field, (amounts.get(field) ?? 0) + (retriggerValues[spin.fields[field]![reel]![line]!] ?? 0));
  return { active, amounts };
}

export const moreRespins = feature({
  when: ({ was }) => was === 'respin',
  model: retriggers,
  play: {
    afterReelsStop: ({ active, amounts }, { spin }) =>
      active.length > 0 && [
        cheer(active.map(keyOf)),
        par(
          ...[...amounts].map(([field, amount]) => {
            const from = keyOf(active.find((cell) => cell.field === field)!);
            return flight(moreScene, { from, to: 'respinCounter', texts: { value: `+${amount}` }, during: 'turn' });
          }),
        ),
        respinsLeft(spin),
        play('respinCounter', 'more'),
      ],
  },
  takes: retriggerIcons,
});
