import { button, container, full, holder, type Look, row, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { timerChip } from '../../../framework/look/controls.ts';
import { card, themes, well } from '../../../framework/look/theme.ts';

const strip: Look = { gap: 8, size: ['own', 'own'], upright: { flow: 'down' } };
const header: Look = { at: 'top', y: 8, size: ['100%', 44], margin: [14, 0, 14, 0] };

/** As long as what it holds. */
const frame = scene(
  'HighRollerLounge/Lobby/sceneDynamicFrameLobby.object',
  container(
    { size: ['own', 484], upright: { size: [688, 'own'] } },
    card(themes.ocean, { edge: 'gold', size: full }, holder('backgroundHolder', { margin: 8 })),
    container(
      { at: 'bottom', size: ['own', 'own'], margin: [16, 56, 16, 14] },
      row(
        { ...strip, scale: 0.87, upright: { flow: 'down', scale: 0.95 } },
        row({ id: 'posters', ...strip }),
        row({ id: 'longIcons', ...strip }),
        row({ id: 'machineIcons', ...strip, columns: 2, upright: { flow: 'down', columns: 4 } }),
      ),
    ),
    holder('headerHolder', header),
    text('', 'title', { id: 'frameTitleTxt', ...header, fontSize: 32 }),
    button('frameBtn', { ...header, hidden: true }),
    holder('jackpotHolder', { at: 'top', y: 8, size: [260, 44] }),
    timerChip({ at: 'bottom', y: 16, scale: 0.8 }),
  ),
);

/** As large as a tile, for the machine that the player tries next. */
const freePlace = scene(
  'HighRollerLounge/Lobby/sceneFreePlace.object',
  well({ size: [168, 234], upright: { size: [163, 227] } }, sprite('machines/secret', { size: [145, 126], alpha: 0.6 })),
);

export default [frame, freePlace];
