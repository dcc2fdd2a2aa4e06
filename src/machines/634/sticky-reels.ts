import { areaOf, cellOf, own, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { add, play, removeAll, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { byField, isRecord } from '../../machine/wire/forms.ts';
import { int, list } from '../../runtime/record.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';
import { emptyIcon } from './relic.ts';

export const shaft = 'slot/stickyReels/shaft.object';
const prefix = 'stickyReel_';
const nameOf = (reel: number) => prefix + reel;

/** The reels that the running series has dug out so far. */
const told = 'stickyReels';
const stickyReelsOf = own(told, list(int));

/** A server may turn them on a field of their own, which lies over the first one. What is not dug out has no icons there. */
export const stickyField = 1;
const gameField = own('gameField', byField);
function reelsOfTheirOwn(spin: Spin): ReadonlyMap<number, readonly number[]> {
  const sent = gameField(spin)[stickyField];
  const reels = new Map<number, number[]>();
  for (const [key, icon] of Object.entries(isRecord(sent) && isRecord(sent['reels']) ? sent['reels'] : {})) {
    const { reel, line } = cellOf(key);
    const icons = reels.get(reel) ?? [];
    icons[line] = Number(icon);
    reels.set(reel, icons);
  }
  const isWhole = (icons: readonly number[]) => Array.from(icons).every((icon) => icon >= 0 && icon < emptyIcon);
  return new Map([...reels].filter(([, icons]) => isWhole(icons)));
}

/** The rest of the machine knows one field, with the icons that are seen. */
export function onOneField(spin: Spin): Partial<Spin> {
  const { fields, playing, toSpin, part, combinations, lines } = spin;
  const own = reelsOfTheirOwn(spin);
  if (!own.size && !playing.includes(stickyField)) return {};
  const known = stickyReelsOf(spin.before).filter((reel) => own.has(reel)); // in the order in which they were dug out
  const isOther = (field: number) => field !== stickyField;
  const reels = fields[0]!.map((icons, reel) => own.get(reel) ?? icons);
  const moved = <W extends { readonly positions: readonly string[] }>(wins: readonly W[]) =>
    wins.map((win) => ({ ...win, positions: win.positions.map((key) => key.replace(`F_${stickyField}_`, '')) }));
  return {
    fields: fields.with(0, reels),
    reels: playing[0] === 0 ? reels : spin.reels,
    playing: playing.filter(isOther),
    toSpin: toSpin.filter(isOther),
    combinations: moved(combinations),
    lines: moved(lines),
    part: { ...part, [told]: part[told] ?? [...new Set([...known, ...own.keys()])] },
  };
}
export const areStickyReelsShown = (spin: Spin): boolean => stickyReelsOf(spin).length > 0;

const put = (spin: Spin, reel: number, state: string): Step<Slot> => [
  add(shaft, { as: nameOf(reel), on: areaOf(spin.fields[0]![reel]!.map((_, line) => ({ reel, line }))) }),
  state === 'dig' ? play(nameOf(reel), state) : set(nameOf(reel), state),
];
const each = (spin: Spin | undefined, state: string) => stickyReelsOf(spin).map((reel) => play(nameOf(reel), state));

/** In free spins some reels are dug out and stay so. A slab covers each while it turns, and lifts when the others stand. */
export const stickyReels = feature({
  play: {
    begin: (spin: Spin) => par(...stickyReelsOf(spin).map((reel) => put(spin, reel, 'dig'))),
    restore: (spin) => [removeAll(prefix), stickyReelsOf(spin).map((reel) => put(spin, reel, 'static'))],
    hide: (_, m) => par(...m.screen.added.filter((name) => name.startsWith(prefix)).map((name) => play(name, 'hide'))),
    dispose: () => removeAll(prefix),
    waitForStickyReelsReveal: (spin) => {
      const known = stickyReelsOf(spin.before);
      const fresh = stickyReelsOf(spin).filter((reel) => !known.includes(reel));
      return (
        spin.was === 'freeSpin' && [
          known.map((reel, i) => [i > 0 && wait(60), play(nameOf(reel), 'reveal')]),
          fresh.map((reel) => put(spin, reel, 'dig')),
        ]
      );
    },
    stopStickyReelEngine: (spin) => spin.was === 'freeSpin' && par(...each(spin.before, 'stop')),
    duringReelsStart: (spin) => spin.next === 'freeSpin' && par(...each(spin, 'cover')),
  },
  brings: { converters: [onOneField] },
});
