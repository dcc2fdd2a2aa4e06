import {
  container,
  full,
  type Look,
  on,
  par,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { roundButton } from '../../framework/look/buttons.ts';
import { badge, halo, progressBar } from '../../framework/look/parts.ts';

/** Coins in their field. The coin pulses when others fly in. */
const purse = (look: Look): SourceNode =>
  container(
    { id: 'balanceField', ...look },
    sprite('ui/field', { size: full }),
    sprite('ui/coin', { id: 'coinIcon', at: 'left', x: -14, size: [54, 54] }),
    text('0', 'number', { id: 'coinsTxt', size: full, margin: [46, 2, 18, 4], fontSize: 33 }),
  );

/** Level and progress towards the next one. */
const level = container(
  { size: [214, 62], upright: { size: [62, 62] } },
  progressBar('levelProgress', {
    at: 'left',
    x: 42,
    size: [170, 28],
    upright: { gone: true },
    colour: 'gold',
    caption: text('', 'label-small', { id: 'levelPartTxt', fontSize: 17, x: 10 }),
  }),
  container(
    {
      id: 'levelStar',
      at: 'left',
      size: [66, 66],
      states: {
        up: par(
          sound('level-up'),
          on(
            'light',
            par(to({ scale: [0.2, 1] }, 500), to({ angle: [0, 90] }, 1800, 'linear'), [
              to({ alpha: 1 }, 120),
              wait(1100),
              to({ alpha: 0 }, 500),
            ]),
          ),
          on('star', par(to({ angle: [0, 360] }, 600), [to({ scale: 1.7, y: 24 }, 260), wait(900), to({ scale: 1, y: 0 }, 320, 'spring')])),
        ),
      },
    },
    container({ id: 'light', alpha: 0, y: 24 }, sprite('fx/rays', { size: [340, 340], tint: '#ffe46a' }), halo(240, '#fff3b0')),
    container(
      { id: 'star' },
      sprite('ui/star', { size: full }),
      text('1', 'button-gold', { id: 'levelTxt', size: [36, 28], fontSize: 23, y: 3 }),
    ),
  ),
);

/** Coins, level and menu, along the upper edge. What the game hasn't got yet stays away, and its neighbours close up. */
export default scene(
  'TopPanel/scenePanel@.object',
  container(
    {},
    sprite('lobby/bar-top', { id: 'ground', size: full }),
    container(
      { at: 'bottom', size: ['100%', 66], y: -4, upright: { size: ['100%', 68], y: -6 } },
      row({ at: 'left', x: -10, safe: true, gap: 4, size: ['own', '100%'] }, sprite('ui/avatar', { id: 'avatar', size: [62, 62] }), level),
      row(
        { gap: 16, size: ['own', '100%'], narrow: { x: 20 }, upright: { x: 16 } },
        purse({ size: [344, 48], narrow: { size: [300, 48] }, upright: { size: [300, 48] } }),
        row({ id: 'purses', gap: 16, size: ['own', '100%'], upright: { gone: true } }),
      ),
      row(
        { at: 'right', x: 2, safe: true, gap: 14, size: ['own', '100%'] },
        row({ id: 'buttons', gap: 14, size: ['own', '100%'] }),
        roundButton('homeBtn', 'home', { size: 56 }),
        roundButton('menuBtn', 'menu', { size: 56 }, badge('menuBadge', '1', { at: 'top right', x: 8, y: -4 })),
      ),
    ),
  ),
);
