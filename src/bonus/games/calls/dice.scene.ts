import {
  container,
  full,
  looks,
  on,
  par,
  repeat,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import { cover, floating, halo } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import { beams, moment } from '../../look/moment.ts';
import { soundState, tallSafeRoom, world } from '../../look/parts.ts';

const assets = 'BonusPips';

const faces = (isStar: boolean) => [visible('pip', !isStar), visible('star', isStar), on('light', to({ alpha: isStar ? 0.85 : 0 }, 160))];
const rolled = (isStar: boolean, turns: number) => [
  on('light', to({ alpha: 0 })),
  par(
    [to({ y: -150 }, turns * 80), to({ y: 0 }, turns * 80, 'in')],
    repeat(turns, to({ angle: [0, 180], scaleX: 0.72 }, 80, 'linear'), to({ angle: 360, scaleX: 1 }, 80, 'linear')),
  ),
  to({ angle: 0 }),
  faces(isStar),
  sound(isStar ? 'coins' : `${assets}/lands`),
  to({ scaleY: [0.8, 1] }, 220, 'spring'),
];
const dieStates = {
  begin: [to({ y: [-460, 0] }, 420, 'in'), sound(`${assets}/lands`), to({ scaleY: [0.8, 1] }, 200, 'spring')],
  static_0: faces(false),
  static_1: faces(true),
  roll_0: rolled(false, 4),
  roll_1: rolled(true, 4),
  roll_last_0: rolled(false, 8),
  roll_last_1: rolled(true, 8),
};
const dieFaces = (i: number) => [
  halo(240, '#ffe25a', { id: 'light', alpha: 0 }),
  sprite(`${assets}/die-${i}`, { id: 'pip', size: full }),
  sprite(`${assets}/die-star`, { id: 'star', size: full, hidden: true }),
];
const places = [[-330, 64], [-165, -64], [0, 64], [165, -64], [330, 64]] as const; // prettier-ignore
const uprightPlaces = [[-180, -190], [180, -190], [0, 0], [-180, 190], [180, 190]] as const; // prettier-ignore
const die = (i: number): SourceNode =>
  container(
    {
      id: `dice_${i}`,
      x: places[i]![0],
      y: places[i]![1],
      upright: { x: uprightPlaces[i]![0], y: uprightPlaces[i]![1], scale: 1.2 },
      size: [150, 150],
      states: dieStates,
      state: 'static_0',
    },
    dieFaces(i % 5),
  );

const popup = (id: string, ...children: SourceNode[]) => container({ id, hidden: true }, cover('#140a3c'), beams('#c8a0ff'), children);
const onlyPopup = (shown: string) =>
  ['popupIntro', 'popupWin'].map((id) => on(id, to({ visible: id === shown }), to({ alpha: [0, 1] }, 200)));

export default scene(
  `${assets}/scene@.object`,
  container(
    { id: 'root' },
    container(
      { id: 'game', states: { ingame: to({ alpha: 1 }), default: to({ alpha: 1 }) } },
      world(assets),
      soundState('dice_rolling_start', `${assets}/roll`),
      container(
        tallSafeRoom,
        container({ y: 20, size: [900, 430], upright: { size: [660, 680], y: -14 } }, sprite(`${assets}/tray`, { size: full })),
        container({ y: 20, upright: { y: -14 } }, range(5).map(die)),
        looks(
          { id: 'txt_title', at: 'top', y: 12, size: [820, 90], upright: { y: 90, size: [680, 110] } },
          {
            txt_0: text('calls_roll_stars', 'shout', { size: full, fontSize: 62 }),
            txt_1: text('calls_once_more', 'shout', { size: full, fontSize: 62 }),
          },
        ),
        row(
          {
            id: 'progres_anim',
            at: 'top',
            y: 106,
            gap: 8,
            size: ['own', 'own'],
            upright: { y: 210 },
            states: {
              default: to({ scale: 1, brightness: 1 }),
              anim: [to({ scale: 1.16, brightness: 1.3 }, 160), to({ scale: 1, brightness: 1 }, 280, 'spring')],
            },
          },
          range(5).map((i) =>
            looks(
              { id: `progress_${i}`, size: [48, 48] },
              { off: sprite('ui/star-empty', { size: full }), on: sprite('ui/star', { size: full }) },
            ),
          ),
        ),
        container(
          { at: 'bottom right', x: -30, y: -16, size: [140, 140], narrow: { x: -12, y: -8, scale: 0.84 }, upright: { x: -36, y: -206 } },
          sprite(`${assets}/tray-small`, { size: full }),
          container(
            {
              id: 'item_play_again',
              size: [98, 98],
              states: {
                anim_lose: rolled(false, 9),
                anim_win: rolled(true, 9),
                static_0: faces(false),
                static_1: faces(true),
              },
              state: 'static_0',
            },
            dieFaces(4),
          ),
        ),
        container(
          {
            id: 'small_win_anim',
            at: 'bottom left',
            x: 30,
            y: -24,
            size: [300, 86],
            narrow: { x: 4 },
            upright: { y: -236 },
            states: Object.fromEntries(range(6).map((stars) => [`anim_${stars}`, on('winLight', to({ alpha: stars * 0.18 }, 300))])),
          },
          halo(420, '#ffe25a', { id: 'winLight', alpha: 0 }),
          sprite('ui/panel-purple', { size: full }),
          text('bonus_total_win', 'caption', { at: 'top', y: 6, size: [260, 28], fontSize: 23 }),
          text('', 'amount', { id: 'txt_win', y: 12, size: [270, 48], fontSize: 42 }),
        ),
        captionButton('item_0', 'calls_roll', {
          at: 'bottom',
          y: -16,
          size: [290, 100],
          touchable: false,
          states: { up: to({ brightness: 1 }), dis: to({ brightness: 0.6 }, 100) },
          upright: { y: -60, scale: 1.15 },
        }),
        container(
          {
            id: 'play_again',
            alpha: 0,
            acceptTouch: false,
            states: {
              show: [sound('level-up'), par(to({ alpha: [0, 1] }, 160), to({ scale: [0.4, 1] }, 460, 'spring')), wait(700)],
              static: to({ alpha: 1 }),
              hide: to({ alpha: 0 }, 220),
              default: to({ alpha: 0 }),
            },
          },
          halo(900, '#c88aff'),
          text('calls_again', 'shout', { size: [900, 160], fontSize: 120, upright: { size: [680, 160] } }),
        ),
      ),
    ),
    container(
      {
        id: 'popups',
        states: {
          intro: onlyPopup('popupIntro'),
          intro_hide: [on('popupIntro', to({ alpha: 0 }, 180), to({ visible: false }))],
          win: [sound('big-win'), onlyPopup('popupWin')],
          win_hide: [on('popupWin', to({ alpha: 0 }, 180), to({ visible: false }))],
        },
      },
      popup(
        'popupIntro',
        container(
          moment.page,
          container(moment.hero, sprite(`${assets}/die-star`, { size: [260, 260], angle: 12, ...floating(10) })),
          text('calls_dice', 'shout', moment.title),
          text('calls_dice_hint', 'label', moment.hint),
          captionButton('btn_back', 'bonus_start', moment.button),
        ),
      ),
      popup(
        'popupWin',
        coinShower(9),
        container(
          moment.page,
          container(
            moment.hero,
            range(3).map((i) =>
              sprite(`${assets}/die-star`, {
                x: (i - 1) * 180,
                size: [170, 170],
                angle: (i - 1) * 14,
                upright: { x: (i - 1) * 74, y: i === 1 ? -68 : 68, scale: 0.84 },
                ...floating(8, 2400 + i * 400),
              }),
            ),
          ),
          text('bonus_you_won', 'title', moment.subtitle),
          text('', 'amount', { id: 'txt_totalWin', ...moment.amount }),
          captionButton('btn_backToGame_win', 'bonus_collect', moment.button),
        ),
      ),
    ),
  ),
);
