import { button as press, container, full, looks, row, sound, type SourceNode, sprite, text, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { left, lightBehind, pickScene, placeOf, standsOut } from '../../machine/kit/pick-bonus.look.ts';
import { greysOut, type Look, onlyWithRoom, showsAndHides, small } from '../../machine/look/parts.ts';
import { worldStage } from '../../machine/look/world.ts';
import { coreScenes } from '../../machine/presentation.ts';
import { button, islands, selector, sign } from './mode-selection.ts';

const lights = ['#ffe46a', '#9aff6a', '#ff8a4a'];

/** A ticket to one of the islands; upright, its picture stands beside the words. */
const ticket = (theme: string, item: number): SourceNode => {
  const { name, multiplier } = islands[item]!;
  return press(
    `item_${item}`,
    {
      size: [276, 478],
      ...placeOf(item, islands.length, 300),
      y: 36,
      upright: { size: [640, 216], x: 0, y: (item - 1) * 236 + 66 },
      states: { left, open: [sound('win-2'), standsOut, wait(450)] },
    },
    lightBehind(760, lights[item]!),
    sprite(`${theme}/panel`, { size: full }),
    halo(280, lights[item]!, { y: -136, alpha: 0.8, upright: { x: -210, y: 0 } }),
    sprite(`${theme}/${name.toLowerCase()}`, { y: -138, size: [176, 176], upright: { x: -210, y: 0 } }),
    text(`machine_island_${name}`, 'title', { y: -26, size: [240, 44], fontSize: 36, upright: { x: 90, y: -74 } }),
    row(
      { y: 42, size: ['own', 80], gap: 14, upright: { x: 90, y: -14 } },
      text('', 'shout', { id: 'spins', size: ['own', 80], fontSize: 70 }),
      multiplier > 1 && text('', 'shout', { id: 'multiplier', size: ['own', 80], fontSize: 70 }),
    ),
    text('machine_free_spins', 'label', { y: 104, size: [240, 30], fontSize: 26, upright: { x: 90, y: 40 } }),
    container(
      { id: 'bet', size: full, states: showsAndHides },
      text('machine_island_bet', 'body', { at: 'bottom', y: -60, size: [240, 30], fontSize: 26, upright: { x: 42, y: -14 } }),
      text('', 'amount', {
        id: 'txt_bet',
        at: 'bottom',
        y: -20,
        size: [220, 40],
        fontSize: 34,
        upright: { x: 232, y: -11, size: [100, 36] },
      }),
    ),
  );
};

export const look: Look = (theme) => ({
  around: {
    left: press(
      button,
      { size: [168, 124], narrow: small, states: greysOut() },
      sprite(`${theme}/panel`, { size: full }),
      halo(130, '#ffe46a', { y: -14, alpha: 0.6 }),
      looks(
        { id: sign, y: -16, size: [90, 90] },
        Object.fromEntries(islands.map(({ name }) => [name, sprite(`${theme}/${name.toLowerCase()}`, { size: [90, 90] })])),
      ),
      text('machine_travel', 'button-gold', { at: 'bottom', y: -6, size: [150, 28], fontSize: 20, ...onlyWithRoom }),
    ),
  },
  scenes: {
    [selector]: pickScene(
      'machine_where_to',
      worldStage(theme, '#9ae0e8', '#fff6b0'),
      islands.map((_, item) => ticket(theme, item)),
    ),
    // Garlands lie round the symbols of a win.
    [coreScenes.winLine]: container(
      {},
      container(
        { hidden: true },
        sprite(`${theme}/garland`, { id: 'frame' }),
        container({ id: 'empty_frame' }),
        sprite(`${theme}/vine`, { id: 'beam' }),
      ),
    ),
  },
});
