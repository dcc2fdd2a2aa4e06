import { cells, cellOf, keyOf, type Spin } from '../../machine/answer.ts';
import { iconIn } from '../../machine/kit/detectors.ts';
import { feature } from '../../machine/machine.ts';
import { add, play, remove, setText } from '../../machine/screen.ts';
import { par } from '../../runtime/steps.ts';

export const multiplierMap: Readonly<Record<number, number>> = { 15: 2, 16: 3 };
const icons = Object.keys(multiplierMap).map(Number);

export const badgeScene = 'slot/popups/multiplier/scene.object';
export const holderOn = (field: number): string => `holder_multiplier_${field}`;

/** Of one field: its icons don't reach into the other one. */
export const multiplierOn = (spin: Pick<Spin, 'fields'>, field: number): number =>
  cells({ fields: spin.fields, playing: [field] }, ...icons).reduce((product, cell) => product * multiplierMap[iconIn(spin, cell)]!, 1);

/** Lamps and dynamite multiply whatever wins on their field. */
export const multiplierIcons = feature({
  model: (spin) => {
    const won = new Set(spin.lines.flatMap(({ positions }) => positions.map((key) => cellOf(key).field)));
    return { spin, fields: spin.playing.filter((field) => won.has(field) && multiplierOn(spin, field) > 1) };
  },
  play: {
    beforeWinLines: ({ spin, fields }) =>
      par(
        ...fields.map((field) => {
          const as = `multiplier_${field}`;
          return [
            add(badgeScene, { as, holder: holderOn(field) }),
            setText(`${as}.value`, `×${multiplierOn(spin, field)}`),
            par(play(as, 'show'), ...cells({ fields: spin.fields, playing: [field] }, ...icons).map((cell) => play(keyOf(cell), 'win'))),
          ];
        }),
      ),
    afterWinLines: ({ fields }) => fields.map((field) => remove(`multiplier_${field}`)),
  },
  takes: icons,
  brings: {
    pictures: { 15: '503-lit-lantern', 16: '503-dynamite' },
    marks: { multipliers: (icon) => (icon in multiplierMap ? { text: `×${multiplierMap[icon]}`, at: 'bottom' } : undefined) },
  },
});
