import { container, forever, full, sprite, to } from '../../engine/scenes/source.ts';
import { coreScenes } from '../presentation.ts';
import type { Look } from './parts.ts';
import { soundScene } from './sounds.ts';

/** The pictures of which wins are drawn: a frame behind each symbol, and beams between them. Without "beam" there are no lines. */
const winLine = container(
  {},
  container({ hidden: true }, sprite('ui/win-cell', { id: 'frame' }), container({ id: 'empty_frame' }), sprite('fx/beam', { id: 'beam' })),
);

const anticipator = sprite('ui/reel-light', {
  size: full,
  alpha: 0,
  states: { show: [to({ alpha: 1 }, 180), forever(to({ alpha: 0.6 }, 220), to({ alpha: 1 }, 220))], default: to({ alpha: 0 }, 160) },
});

/** The scenes that every machine has beside its screen. */
export const coreLook: Look = (theme, machine) => ({
  scenes: { [coreScenes.sounds]: soundScene(machine, theme), [coreScenes.winLine]: winLine, [coreScenes.anticipator]: anticipator },
});
