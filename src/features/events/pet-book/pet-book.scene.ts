import {
  button,
  column,
  container,
  fill,
  full,
  holder,
  on,
  par,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
} from '../../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { captionButton, closeButton, mark, roundButton } from '../../../framework/look/buttons.ts';
import { badge, field, floating, halo, rays, withIcon } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { leather, petCoin } from './theme.ts';

/** Two leaves of parchment, side by side or one above the other. */
const leaf = (look: Parameters<typeof container>[0], ...children: SourceNode[]) =>
  container(look, sprite('PetBook/leaf', { size: full }), children);

const dark = { tint: '#5a2c10' };

const book = container(
  {
    size: [1120, 600],
    y: 26,
    fit: 0.97,
    narrow: { fit: 0.95 },
    upright: { size: [680, 1130], y: 26 },
    states: arriving('title', 'leaves'),
  },
  themedFrame(leather),
  container(
    { id: 'leaves', margin: [22, 44, 22, 22] },
    leaf(
      { at: 'right', size: ['41%', '100%'], upright: { at: 'bottom', size: ['100%', '43%'] } },
      container(
        { at: 'top', y: 6, size: ['92%', '54%'], upright: { at: 'left', x: 16, y: 0, size: ['46%', 300] } },
        halo(330, '#ffd87a', { alpha: 0.6 }),
        holder('heroHolder', { at: 'top', y: 38, size: [260, 260], scale: 0.69, pivot: 'top' }),
        text('', 'body', { id: 'heroTxt', at: 'bottom', size: ['100%', 58], wrap: true, fontSize: 24, ...dark }),
        captionButton('playHeroBtn', 'petBook_play', { at: 'bottom', size: [200, 64] }),
      ),
      column(
        { at: 'bottom', y: -28, size: ['88%', 'own'], gap: 11, upright: { at: 'right', x: -18, y: 0, size: ['48%', 'own'] } },
        text('petBook_fullSet', 'body', { size: ['100%', 32], fontSize: 24, ...dark }),
        row(
          { size: ['own', 126], gap: 10 },
          row({ id: 'setRewards', size: ['own', 116], gap: 8 }),
          container(
            { id: 'extraFreeSpins', size: [84, 84], hidden: true },
            sprite('ui/star', { size: full }),
            text('', 'label-small', { id: 'extraFreeSpinsTxt', at: 'bottom', size: [76, 30] }),
          ),
        ),
        text('', 'body', { id: 'prizeTxt', size: ['100%', 28], wrap: true, fontSize: 22, ...dark, upright: { size: ['100%', 58] } }),
      ),
    ),
    leaf(
      { at: 'left', size: ['58%', '100%'], upright: { at: 'top', size: ['100%', '56%'] } },
      container(
        {
          id: 'bookPage',
          size: full,
          margin: [26, 18, 26, 22],
          state: 'rests',
          states: {
            rests: to({ alpha: 1 }),
            turns: [sound('PetBook/page'), par(to({ scale: [0.94, 1] }, 260, 'spring'), to({ alpha: [0, 1] }, 200))],
          },
        },
        text('', 'title', { id: 'setTxt', at: 'top', size: ['66%', 52], fontSize: 40, upright: { size: ['42%', 52] } }),
        field(
          { at: 'top right', size: [92, 40], upright: { x: -62, y: 6, size: [84, 40] } },
          text('', 'label-small', { id: 'foundTxt', size: full, margin: 4, fontSize: 24 }),
        ),
        column(
          { at: 'bottom', size: ['100%', '84%'], gap: 12 },
          row({ id: 'upperPets', size: ['own', 'own'], gap: 12 }),
          row({ id: 'lowerPets', size: ['own', 'own'], gap: 12 }),
        ),
      ),
      roundButton('previousBtn', 'arrow-left', { at: 'left', x: -26, size: 60 }),
      roundButton('nextBtn', 'arrow-right', { at: 'right', x: 26, size: 60 }),
    ),
  ),
  themedRibbon(leather, 'petBook_title', { id: 'title', at: 'top', y: -50, size: [560, 88], upright: { size: [460, 88] } }),
  field(
    { at: 'top left', x: 52, y: 61, size: [136, 42], upright: { x: 46, y: 66, size: [122, 42] } },
    withIcon(petCoin, 38, text('', 'number', { id: 'balanceTxt', fontSize: 26 })),
  ),
  roundButton('infoBtn', 'info', { colour: 'blue', at: 'top left', x: -14, y: -16, size: 62 }),
  row(
    { at: 'top right', x: -64, y: -20, size: ['own', 62], gap: 14, upright: { x: -24, y: 44 } },
    button(
      'antebetBtn',
      {
        size: [64, 62],
        state: 'inactive',
        states: { inactive: to({ saturation: 0, alpha: 0.7 }), active: to({ saturation: 1, alpha: 1 }) },
      },
      sprite('ui/round-purple', { size: full }),
      mark('bolt', 34),
    ),
    button(
      'storeBtn',
      {
        size: [64, 62],
        state: 'up',
        states: {
          up: to({ scale: 1, saturation: 1, alpha: 1 }),
          dis: to({ scale: 1, saturation: 0, alpha: 0.6 }),
          attention: [to({ saturation: 1, alpha: 1 }), to({ scale: [1.25, 1] }, 500, 'spring')],
        },
      },
      sprite('ui/round-green', { size: full }),
      sprite('StoreModule/box-gold', { size: [44, 44] }),
    ),
  ),
  closeButton(),
);

const pet = button(
  'petBtn',
  { size: [172, 186], upright: { size: [180, 216] } },
  container(
    {
      id: 'petItem',
      size: full,
      state: 'hide',
      states: {
        hide: [on('petFace', to({ alpha: 0.24, saturation: 0 })), visible('petMark', false), on('petGold', to({ alpha: 0 }))],
        default: [on('petFace', to({ alpha: 1, saturation: 1 })), visible('petMark', false), on('petGold', to({ alpha: 0 }))],
        new: [on('petFace', to({ alpha: 1, saturation: 1 })), visible('petMark'), on('petGold', to({ alpha: 1 }))],
        duplicate: [on('petFace', to({ alpha: 1, saturation: 1 })), visible('petMark', false), on('petGold', to({ alpha: 0 }))],
        new_anim: [
          on('petGold', to({ alpha: 1 })),
          visible('petMark'),
          sound('PetBook/new'),
          on('petFace', par(to({ alpha: [0, 1], saturation: 1 }, 260), to({ scale: [1.7, 1] }, 460, 'spring'))),
        ],
        duplicate_anim: [
          visible('petMark', false),
          on('petFace', par(to({ alpha: 1, saturation: 1 }), to({ scale: [1.2, 1] }, 340, 'spring'))),
        ],
      },
    },
    card(leather, { alpha: 0.5 }),
    container({ id: 'petGold', alpha: 0 }, card(golden, { edge: 'gold' })),
    container({ id: 'petFace', size: full }, holder('petArt', { margin: 26 })),
    badge('petMark', '!', { at: 'top right', x: 6, y: -6, hidden: true }, 'green'),
  ),
);

export default [
  scene('PetBook/sceneBook@.object', book),
  scene('PetBook/scenePet.object', pet),
  scene(
    'PetBook/sceneWildCollection@.object',
    container(
      { size: [620, 'own'], fit: 0.92, y: 24, states: arriving('words', 'wildHolder') },
      themedFrame(leather, rays(900, leather.glow, { alpha: 0.3 })),
      column(
        { id: 'words', at: 'top', y: 24, size: ['90%', 'own'], gap: 2 },
        text('petBook_wild', 'title', { size: ['100%', 64], fontSize: 50 }), // the book behind it has the ribbon
        text('', 'label', { id: 'wildTxt', size: ['100%', 38], fontSize: 30 }),
        text('petBook_wildLine', 'body', { size: ['100%', 34], fontSize: 24 }),
      ),
      well(
        { id: 'wildHolder', margin: [24, 178, 24, 24], size: ['100%', 'own'] },
        column(
          { size: ['own', 'own'], margin: [0, 24, 0, 24], gap: 12 },
          row({ id: 'upperPets', size: ['own', 'own'], gap: 12 }),
          row({ id: 'lowerPets', size: ['own', 'own'], gap: 12 }),
        ),
      ),
      closeButton(),
    ),
  ),
  scene(
    'PetBook/sceneHeroJoins@.object',
    container(
      { size: [620, 592], fit: 0.92, y: 20, states: arriving('ribbon', 'heroHolder', 'heroTxt', 'okBtn') }, // its ribbon covers the book's
      themedFrame(leather, rays(1000, leather.glow, { y: -60, alpha: 0.6 }), fill('#000000', { size: [0, 0] })),
      container({ at: 'top', y: 84, size: [270, 270], ...floating(8) }, holder('heroHolder', { size: [260, 260] })),
      themedRibbon(leather, 'petBook_heroJoins', { at: 'top', y: -48, size: [580, 92] }),
      text('', 'body', { id: 'heroTxt', at: 'bottom', y: -122, size: [540, 90], wrap: true, fontSize: 27 }),
      captionButton('okBtn', 'petBook_ok', { at: 'bottom', y: -28, size: [280, 84] }),
    ),
  ),
];
