import {
  apart,
  type Child,
  container,
  frames,
  full,
  holder,
  type Look,
  looks,
  on,
  par,
  raise,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { priceButton, showingOnly } from '../../../framework/look/controls.ts';
import { cover, floating, glint, halo, rays, withIcon } from '../../../framework/look/parts.ts';

const plate = (look: Look, ...children: Child[]): SourceNode =>
  container(look, sprite('DiceBonus/plate', { size: full, alpha: 0.94 }), container({ margin: [20, 24, 20, 10] }, children));

const turns = 12;
/** All its pictures, the one at rest first. */
const skin = (name: string) =>
  frames(
    Array.from({ length: turns }, (_, i) => (i === 0 ? `DiceBonus/die-${name}` : `DiceBonus/${name}-${i}`)),
    { id: `skin-${name}`, size: [400, 400] },
  );
const bothSkins = (frame: readonly [number, number], ms: number) =>
  par(...['emerald', 'ruby'].map((name) => on(`skin-${name}`, to({ frame }, ms, 'linear'))));

/** The four faces that a resting die shows, each with its number. */
const dieFaces = (fontSize: number) =>
  container(
    { id: 'faces' },
    text('', 'amount', { id: 'mainTxt', y: 34, size: [190, 130], fontSize }),
    text('', 'title', { id: 'leftTxt', x: -103, y: -60, angle: -60, size: [110, 46], fontSize: fontSize * 0.46 }),
    text('', 'title', { id: 'rightTxt', x: 103, y: -60, angle: 60, size: [110, 46], fontSize: fontSize * 0.46 }),
    text('', 'title', { id: 'centralTxt', y: 119, size: [110, 46], fontSize: fontSize * 0.46 }),
  );

const die = container(
  {
    id: 'die',
    size: [400, 400],
    state: 'diceIntro',
    states: {
      diceIntro: [
        on('faces', to({ alpha: 1 })),
        on('throw', to({ y: [-620, 0] }, 420, 'in')),
        sound('DiceBonus/lands'),
        on('throw', to({ scaleY: [0.86, 1], scaleX: [1.1, 1] }, 320, 'spring')),
      ],
      roll: [
        sound('DiceBonus/roll'),
        on('faces', to({ alpha: 0 })),
        par(
          on('throw', to({ y: -170, scale: 0.82 }, 360), to({ y: 0, scale: 1 }, 320, 'in'), to({ y: -80 }, 200), to({ y: 0 }, 200, 'in')),
          [bothSkins([0, turns], 420), bothSkins([0, turns], 380), bothSkins([0, turns], 480)],
        ),
        bothSkins([0, 0], 0),
        sound('DiceBonus/lands'),
        par(on('throw', to({ scaleY: [0.86, 1], scaleX: [1.1, 1] }, 320, 'spring')), on('faces', to({ alpha: 1 }, 140))),
        wait(500),
      ],
    },
  },
  container({ id: 'throw' }, looks({ id: 'dieSkin' }, { PLAIN: skin('emerald'), PLAY: skin('ruby') }), dieFaces(92)),
);

const extra = (id: string, caption: string, line: number) =>
  container(
    { at: 'top', y: 50 + 64 * line, size: ['100%', 52], upright: { y: 50 + 70 * line } },
    text(caption, 'caption', { at: 'left', size: ['58%', 50], align: 'left', wrap: true, fontSize: 22, upright: { size: ['52%', 50] } }),
    text('', 'amount', { id, at: 'right', size: ['38%', 50], align: 'right', fontSize: 32 }),
  );

const value = (caption: string, words: SourceNode, look: Look = {}) =>
  container({ size: ['100%', '33%'], ...look }, text(caption, 'caption', { at: 'top', y: -2, size: ['100%', 28], fontSize: 23 }), words);
const number = (id: string, { fontSize = 40, y = 0 } = {}) => text('', 'amount', { id, y, size: ['own', 46], fontSize });
const lower = { y: 12 };

const game = container(
  {
    id: 'animationContainer',
    states: {
      regularPlay: on('flash', to({ alpha: 0 })),
      deluxePlay: [
        sound('DiceBonus/extra'),
        par(on('flash', to({ alpha: [0.9, 0], scale: [0.5, 2.2] }, 620)), [wait(160), raise('updateNumbers')]),
      ],
    },
  },
  looks(
    { id: 'regularDiceBg', size: [1600, 1600], fit: 'cover' },
    {
      withRegularDiceDefaultBg: container(
        { size: full },
        sprite('DiceBonus/vault', { size: full, upright: { gone: true } }),
        sprite('DiceBonus/vault-upright', { size: [1000, 1600], gone: true, upright: { gone: false } }),
        // Beside the stand; at the right the ruby is offered. An upright screen would cut it off.
        sprite('ui/coins-5', { at: 'top left', x: 190, y: 1016, size: [282, 220], narrow: { y: 1064 }, upright: { gone: true } }),
      ),
      withRegularDiceDynamicBg: holder('regularDiceBgHolder'),
    },
  ),
  container(
    { size: [1240, 700], fit: 1, narrow: { size: [940, 700] }, upright: { size: [700, 1240] } },
    container(
      { id: 'table', y: 6, size: [560, 560], scale: 0.95, narrow: { scale: 0.84, y: 0 }, upright: { y: 76, scale: 0.76 } },
      halo(620, '#fff2c0', { alpha: 0.55 }),
      sprite('DiceBonus/stand', { at: 'bottom', y: -6, size: [520, 150] }),
      halo(520, '#ffffff', { id: 'flash', alpha: 0, blend: 'add' }),
      container({ y: -26 }, die),
    ),
    container(
      {
        id: 'heading',
        at: 'top left', // beside the door, which is as high as the screen
        x: 4,
        y: 26,
        size: [276, 140],
        narrow: { at: 'top', x: 0, y: 0, size: [560, 84] },
        upright: { at: 'top', x: 0, y: 16, size: [560, 84] },
      },
      text('dice_title', 'title', { size: full, fontSize: 62, wrap: true }),
    ),
    plate(
      {
        at: 'left',
        x: 8,
        y: -10,
        size: [268, 330],
        narrow: { x: 0, size: [230, 330], scale: 0.95 },
        upright: { at: 'top left', x: 12, y: 104, size: [330, 290] },
      },
      value('dice_bonus', withIcon('ui/coin', 40, number('specialBonusTxt'), lower), { at: 'top' }),
      value(
        'dice_face',
        container(
          { size: full },
          sprite('DiceBonus/gold-border', {
            id: 'goldBorder',
            size: full,
            margin: [8, 24, 8, -6],
            alpha: 0,
            states: { default: to({ alpha: 0 }), show: par(to({ alpha: [0, 1] }, 160), to({ scale: [1.3, 1] }, 360, 'spring')) },
          }),
          number('diceResultTxt', lower),
        ),
      ),
      value('dice_win', withIcon('ui/coin', 34, number('winTxt', { fontSize: 30 }), lower), { at: 'bottom' }),
    ),
    plate(
      {
        at: 'right',
        x: -8,
        y: -10,
        size: [268, 330],
        narrow: { x: 0, size: [230, 330], scale: 0.95 },
        upright: { at: 'top right', x: -12, y: 104, size: [330, 290] },
      },
      text('dice_extras', 'label', { at: 'top', size: ['100%', 34], fontSize: 27 }),
      extra('doubleTxt', 'dice_double', 0),
      extra('tripleTxt', 'dice_triple', 1),
      extra('straightTxt', 'dice_straight', 2),
      container(
        {
          id: 'instructions',
          at: 'bottom',
          size: ['100%', 52],
          upright: { y: 6 },
          state: 'plain',
          states: showingOnly({ plain: [], joker: ['joker'] }),
        },
        container(
          { id: 'joker' },
          sprite('ui/badge-red', { size: full }),
          text('', 'label', { id: 'jokerTxt', size: full, margin: [12, 4, 12, 6], fontSize: 25 }),
        ),
      ),
    ),
    captionButton('rollBtn', 'dice_roll', {
      at: 'bottom',
      y: -6,
      size: [300, 96],
      narrow: { y: 0 },
      upright: { y: -8, size: [330, 104] },
    }),
    container(
      {
        id: 'deluxeOffer',
        at: 'bottom right',
        x: -8,
        y: -4,
        size: [330, 132],
        narrow: { x: -2, scale: 0.84 },
        upright: { at: 'bottom', x: 0, y: -128, size: [420, 140], scale: 1 },
      },
      sprite('DiceBonus/plate', { size: full }),
      sprite('DiceBonus/die-ruby', { at: 'left', x: -22, size: [132, 132], ...floating(5, 2400) }),
      text('', 'label', { id: 'deluxeTxt', at: 'top right', x: -20, y: 11, size: [194, 32], fontSize: 24, upright: { size: [270, 32] } }),
      priceButton('deluxeBtn', { colour: 'gold', at: 'bottom right', x: -16, y: -12, size: [196, 68], upright: { size: [280, 74] } }),
    ),
    closeButton('closeBtn', { x: -4, y: 6 }),
  ),
);

const winning = container(
  {
    states: {
      show: par(
        to({ alpha: [0, 1] }, 160),
        apart(
          90,
          on('wonDie', to({ scale: [0.3, 1] }, 420, 'spring')),
          on('win', to({ scale: [0.4, 1] }, 360, 'spring')),
          on('collect', to({ scale: [0, 1] }, 300, 'spring')),
        ),
      ),
      hide: to({ alpha: 0 }, 180, 'in'),
    },
  },
  cover('#1a0638'),
  rays(1500, '#ffd858', { alpha: 0.5, upright: { scale: 1.6 } }),
  halo(900, '#ffe9a0', { alpha: 0.7 }),
  container(
    { size: [880, 690], fit: 0.97, upright: { size: [720, 1280] } },
    text('dice_congratulations', 'title', {
      at: 'top',
      y: 4,
      size: [680, 76],
      fontSize: 64,
      upright: { y: 60, scale: 1.4, size: [500, 76] },
    }),
    container(
      { id: 'wonDie', y: -62, size: [400, 400], scale: 0.92, upright: { y: -90, scale: 1.5 } },
      looks({ id: 'wonSkin' }, { PLAIN: sprite('DiceBonus/die-emerald'), PLAY: sprite('DiceBonus/die-ruby') }),
      dieFaces(92),
      glint(90, { x: 158, y: -112 }, 2100),
    ),
    container(
      {
        id: 'badges',
        x: 286,
        y: -130,
        size: [210, 210],
        angle: 9,
        hidden: true,
        upright: { x: 236, y: -350, scale: 1.2 },
        states: Object.fromEntries(
          ['DOUBLE', 'TRIPLE', 'STRAIGHT'].map((name) => [
            name,
            [
              ['DOUBLE', 'TRIPLE', 'STRAIGHT'].map((other) => visible(`badge${other}`, other === name)),
              sound('DiceBonus/extra'),
              to({ scale: [2.2, 1], alpha: [0, 1] }, 360, 'spring'),
            ],
          ]),
        ),
      },
      sprite('DiceBonus/badge', { size: full }),
      ['DOUBLE', 'TRIPLE', 'STRAIGHT'].map((name) =>
        text(`dice_badge_${name.toLowerCase()}`, 'label-burst', { id: `badge${name}`, y: -26, size: [108, 28], fontSize: 24 }),
      ),
      text('', 'amount', { id: 'multiplierTxt', y: 12, size: [112, 48], fontSize: 40 }),
    ),
    container(
      { id: 'win', at: 'bottom', y: -118, size: [620, 96], upright: { y: -250, scale: 1.05 } },
      sprite('ui/field', { size: full }),
      withIcon('ui/coin', 76, text('', 'amount', { id: 'winTxt', size: ['own', 90], fontSize: 74 })),
    ),
    container(
      { id: 'collect', at: 'bottom', y: -4, size: [300, 96], upright: { y: -60, scale: 1.4 } },
      captionButton('collectBtn', 'kit_collect', { size: [300, 96] }),
    ),
  ),
);

export default [scene('DiceBonus/scene@.object', game), scene('DiceBonus/WinningScreen/sceneWinningPopup@.object', winning)];
