import { clip, container, full, looks, on, par, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { emblem } from '../../machine/kit/jackpots.look.ts';
import { tiersOf } from '../../machine/kit/jackpots.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { cellsOf, likeSymbol, type Look } from '../../machine/look/parts.ts';
import { hint, line, mainButton, pair, present, total } from '../../machine/look/popups.ts';
import { endScene, startScene } from './baking.ts';
import { effectNode, effectStates, frameAt, frameKind, levels } from './frames.ts';
import { moreScene } from './retriggers.ts';

/** How far each half stands from the middle. */
const doorsAt = (x: number, ms?: number) => [on('left', to({ x: -x }, ms)), on('right', to({ x }, ms))];
const aside = 90;
const there = [to({ visible: true, alpha: 1, scale: 1 }), doorsAt(aside)];

/** A place in an oven: its mouth, the doors before it, and what it pays. */
const place = (cell: string, theme: string, tiers: readonly string[]): SourceNode =>
  container(
    {
      id: frameAt(cell),
      ...likeSymbol,
      hidden: true,
      states: {
        default: [to({ visible: false }), on('prize', to({ alpha: 0 })), doorsAt(aside)],
        static: there,
        appear: [there, sound('scatter-1'), par(to({ scale: [1.7, 1], alpha: [0, 1] }, 340, 'spring'), flare(480), burst(120))],
        upgrade: [there, sound('scatter-2'), par([to({ scale: 1.25 }, 160), to({ scale: 1 }, 320, 'spring')], flare(600), burst(160))],
        close: [par(...doorsAt(0, 320)), to({ scale: 0.95 }, 70), to({ scale: 1 }, 120)],
        open: [
          on('prize', to({ alpha: 1 })),
          par(...doorsAt(aside, 260), on('prize', to({ scale: [0.3, 1] }, 420, 'spring')), flare(700), burst(140)),
          wait(300),
        ],
        collect: [sound('coin'), to({ scale: 1.15 }, 130), to({ scale: 1 }, 240, 'spring')],
      },
    },
    clip(
      { size: full, margin: 8 },
      container(
        { id: 'prize', alpha: 0 },
        sprite('ui/inset', { size: full }),
        looks(
          { id: 'kind' },
          {
            coin: text('', 'amount', { id: 'value', size: [130, 66], fontSize: 52 }),
            ...Object.fromEntries(tiers.map((tier) => [tier, emblem(tier, tiers)])),
          },
        ),
      ),
      sprite(`${theme}/door`, { id: 'left', x: -34 }),
      container(
        { id: 'right', x: 34 },
        container({ states: { mirrored: to({ scaleX: -1 }) }, state: 'mirrored' }, sprite(`${theme}/door`)),
      ),
    ),
    looks(
      { id: 'level' },
      Object.fromEntries(levels.map((level) => [frameKind(level), sprite(`${theme}/mouth-${effectStates[level]}`, { size: [150, 138] })])),
    ),
    flash('#ffb84a'),
    sparks,
  );

/** The glow of a whole oven as its doors open. */
const glow = (field: number): SourceNode => {
  const shine = (tint: string) => [to({ visible: true, tint }), to({ alpha: [0, 1] }, 200), to({ alpha: 0 }, 700)];
  return sprite('ui/reel-light', {
    id: effectNode(field),
    size: full,
    margin: -10,
    hidden: true,
    states: { default: to({ visible: false }), clay: shine('#ff9a5a'), iron: shine('#b8d8ff'), golden: shine('#ffe46a') },
  });
};

export const look: Look = (theme, machine) => {
  const tiers = Object.keys(tiersOf(machine));
  return {
    around: { onField: (field) => field > 0 && [cellsOf(machine, (cell) => place(cell, theme, tiers), field), glow(field)] },
    scenes: {
      [startScene]: present(
        theme,
        'machine_ovens',
        mainButton('btn_start'),
        pair(`${theme}-pepperoni`),
        text('', 'shout', { id: 'txt_respins', size: [260, 190], y: -60, fontSize: 160 }),
        line('machine_respins', { at: 'bottom', y: -66, fontSize: 40 }),
        hint('machine_ovens_rule'),
      ),
      [endScene]: total(theme, 'machine_ovens_end', `${theme}-deluxe`),
      [moreScene]: container(
        { states: { turn: to({ angle: 360, scale: [1.4, 0.8] }, 480) } },
        halo(150, '#9aff6a', { alpha: 0.9 }),
        text('', 'shout', { id: 'value', size: [150, 100], fontSize: 84 }),
      ),
    },
  };
};
