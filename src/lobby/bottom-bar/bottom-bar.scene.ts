import { column, container, forever, full, looks, row, scene, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { field, glint, halo } from '../../framework/look/parts.ts';

const waiting = row(
  { gap: 12 },
  sprite('ui/chest', { size: [84, 84] }),
  column(
    { gap: 2, size: [200, 'own'] },
    text('', 'caption', { id: 'nextTxt', size: ['100%', 22] }),
    field({ size: ['100%', 42] }, text('', 'number', { id: 'timerTxt', size: full, margin: [12, 2, 12, 4], fontSize: 28 })),
  ),
);

const rattle = forever(wait(2400), to({ angle: -7 }, 70), to({ angle: 6 }, 100), to({ angle: -4 }, 90), to({ angle: 0 }, 160, 'spring'));
const ready = row(
  { gap: 8 },
  container(
    { size: [88, 88] },
    halo(170, '#ffe46a', { alpha: 0.7 }),
    sprite('ui/chest-open', { id: 'bonusIcon', size: full, states: { rattle }, state: 'rattle' }),
  ),
  container(
    {
      size: [224, 86],
      states: { breathe: forever(to({ scale: 1.03 }, 1200, 'linear'), to({ scale: 1 }, 1200, 'linear')) },
      state: 'breathe',
    },
    captionButton('collectBtn', '', {
      colour: 'gold',
      textId: 'collectTxt',
      size: full,
      fontSize: 33,
      below: text('', 'caption-dark', { id: 'bonusTxt', size: ['100%', 22], fontSize: 20 }),
    }),
    glint(50, { at: 'top right', x: -6, y: 2 }),
  ),
);

/** The lower bar: the timed bonus between the icons of features, on a hill that is as wide as they need. */
export default scene(
  'BottomBar2023/scenePanel@.object',
  container(
    {
      at: 'bottom',
      size: ['own', 116],
      safe: true,
      margin: [-24, -200, -24, -24],
      fit: 1,
      upright: { size: ['100%', 116], margin: [-100, -200, -100, -24] },
    },
    container(
      { upright: { gone: true } },
      sprite('ui/coins-4', { at: 'left', x: -96, y: 0, size: [166, 130] }),
      sprite('ui/coins-3', { at: 'right', x: 90, y: 0, size: [166, 130] }),
    ),
    container({ id: 'ground', at: 'top', size: ['100%', 160] }, sprite('lobby/hill', { size: full })),
    row(
      { gap: 28, margin: [84, 16, 84, 6], fit: 1 },
      row({ id: 'leftLayout', gap: 28 }),
      looks({ id: 'bonus', size: [320, 90] }, { TIMER: waiting, READY: ready }),
      row({ id: 'rightLayout', gap: 28 }),
    ),
  ),
);
