import { button, container, full, type Look, par, row, scene, type SourceNode, sprite, text, to } from '../engine/scenes/source.ts';
import { captionButton, roundButton } from '../framework/look/buttons.ts';
import { badge, progressBar } from '../framework/look/parts.ts';

/** A number in its field, with what it counts on the left end. It pulses when something flies in. */
const purse = (id: string, icon: string, look: Look): SourceNode =>
  container(
    { id, ...look },
    sprite('ui/field', { size: full }),
    sprite(icon, {
      id: `${id}Icon`,
      at: 'left',
      x: -14,
      size: [54, 54],
      states: { pulse: [to({ scale: [1, 1.2] }, 60), to({ scale: 1 }, 180, 'spring')] },
    }),
    text('0', 'number', { id: `${id}Txt`, size: full, margin: [46, 2, 18, 4], fontSize: 33 }),
  );

/** Level and progress towards the next one. */
const level = container(
  { id: 'level', size: [214, 62], upright: { gone: true } },
  progressBar('levelProgress', {
    at: 'left',
    x: 26,
    size: [186, 28],
    colour: 'gold',
    caption: text('', 'label-small', { id: 'levelPartTxt', fontSize: 17, x: 10 }),
  }),
  container(
    {
      id: 'levelStar',
      at: 'left',
      size: [62, 62],
      states: { up: [par(to({ scale: [1, 1.5] }, 200), to({ angle: [0, 360] }, 500)), to({ scale: 1 }, 300, 'spring')] },
    },
    sprite('ui/star', { size: full }),
    text('1', 'button-gold', { id: 'levelTxt', size: [34, 24], fontSize: 18, y: 3 }),
  ),
);

/**
 * Coins, level and menu, along the upper edge. What the game hasn't got yet stays hidden, and its neighbours close up.
 * `ground` is the bar in the colours of the room.
 */
export const topPanel = (ground: string, way: 'home' | 'settings'): SourceNode =>
  container(
    { at: 'top', size: ['100%', 70], upright: { size: ['100%', 118] } },
    sprite(ground, { size: full }),
    container(
      { at: 'bottom', size: ['100%', 66], y: -4, upright: { size: ['100%', 68], y: -6 } },
      row(
        { at: 'left', x: 14, gap: 4, size: ['own', '100%'] },
        button('profileBtn', { size: [62, 62] }, sprite('ui/avatar', { id: 'avatar', size: full })),
        level,
      ),
      row(
        { gap: 16, size: ['own', '100%'], narrow: { x: 20 }, upright: { x: -8 } },
        purse('coins', 'ui/coin', { size: [344, 48], narrow: { size: [300, 48] }, upright: { size: [300, 48] } }),
        captionButton('buyBtn', 'top_buy', { size: [136, 52], hidden: true }),
        purse('gems', 'ui/gem', { size: [130, 40], hidden: true, upright: { gone: true } }),
      ),
      row(
        { at: 'right', x: -22, gap: 14, size: ['own', '100%'] },
        roundButton('mailBtn', 'mail', { size: 56, hidden: true }, badge('mailBadge', '1', { at: 'top right', x: 6, y: -4 })),
        roundButton('homeBtn', 'home', { size: 56, hidden: way !== 'home' }),
        roundButton('menuBtn', way === 'home' ? 'menu' : 'settings', { size: 56 }),
      ),
    ),
  );

export default scene('TopPanel/scenePanel@.object', topPanel('lobby/bar-top', 'settings'));
