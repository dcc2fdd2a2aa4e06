import {
  container,
  on,
  par,
  sound,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visibleOnly,
  wait,
} from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { cellsOf, likeSymbol, type Look } from '../../machine/look/parts.ts';
import { iconScene, jackpotIcons, sky, teaserScene } from './coin-icons.ts';

const there = to({ alpha: 1, scale: 1 });
/** Lightning comes down, and the cloud jumps. */
const strike = [
  there,
  par(
    [on('bolt', to({ alpha: 1 }), to({ y: [-210, -20] }, 130, 'in')), sound('scatter-3', 0.6), on('bolt', to({ alpha: 0 }, 220))],
    [wait(130), par(flare(420), burst(110), [to({ scale: 1.22 }, 120), to({ scale: 1 }, 300, 'spring')])],
  ),
];
const win = [
  there,
  sound('win-2', 0.5),
  par(flare(600), burst(140), [to({ scale: 1.3, angle: -5 }, 180), to({ scale: 1, angle: 0 }, 340, 'spring')]),
];

/** Each state, and the same for each jackpot: "show", "show_mini". */
const eachKind = (kinds: readonly string[]): States => {
  const become = (kind: string) => par(...visibleOnly(kinds, kind));
  const states = (kind: string, end: string, idle: string) => ({
    [`show${end}`]: [become(kind), strike],
    [`win${end}`]: [become(kind), win],
    [idle]: [become(kind), there],
  });
  return Object.assign({}, states('plain', '', 'idle'), ...kinds.slice(1).map((kind) => states(kind, `_${kind}`, kind)));
};

const kinds = ['plain', ...Object.values(jackpotIcons)];
const pictureOf = (kind: string): SourceNode =>
  kind === 'plain'
    ? container(
        { id: kind },
        sprite('symbols/coin', { scale: 1.1 }),
        text('', 'label', { id: 'value', y: 14, size: [104, 54], fontSize: 44 }),
      )
    : container({ id: kind, hidden: true }, sprite(`symbols/${kind}`, { scale: 1.08 }));

export const look: Look = (theme, machine) => ({
  scenes: {
    [iconScene]: container(
      { ...likeSymbol, states: eachKind(kinds) },
      halo(190, '#a86aff', { alpha: 0.85, blend: 'add' }),
      kinds.map(pictureOf),
      sprite(`symbols/${theme}-2`, { id: 'bolt', alpha: 0, scale: 1.3 }),
      flash('#d8b0ff'),
      sparks,
    ),
    [teaserScene]: container(
      {},
      cellsOf(
        machine,
        (cell) =>
          container(
            { id: cell, alpha: 0, size: ['100%', '100%'], states: { default: to({ alpha: 0 }), static: to({ alpha: 0.9 }, 160) } },
            glowingFrame('#c89aff'),
          ),
        sky,
      ),
    ),
  },
});
