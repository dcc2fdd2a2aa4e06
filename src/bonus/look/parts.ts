/** What the scenes of bonus games share: the world behind them, wheels, and the end. */

import {
  button,
  type Child,
  clip,
  container,
  fill,
  full,
  fullAt,
  holder,
  type Look,
  looks,
  on,
  par,
  repeat,
  row,
  sound,
  type SourceNode,
  speaker,
  sprite,
  type States,
  type Step,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { captionButton, closeButton, roundButton } from '../../framework/look/buttons.ts';
import { owl } from '../../framework/look/owl.ts';
import { coinShower } from '../../framework/look/particles.ts';
import { cover, floating, halo } from '../../framework/look/parts.ts';
import { beams, glow, moment } from './moment.ts';

/** A ground of the scene's own, and room for the one that a game may get when it is played as a reward. */
const backdrop = (id: string, ...own: Child[]): SourceNode =>
  container({ id }, container({ id: `${id}_static`, states: { hide: to({ alpha: 0 }, 200) } }, own), holder(`${id}_dynamic`));

/** The scenery of `worldOf`, filling the screen. */
export const scenery = (assets: string, look: Look = {}): SourceNode[] => [
  sprite(`${assets}/world`, { fit: 'cover', upright: { gone: true }, ...look }),
  sprite(`${assets}/world-upright`, { fit: 'cover', gone: true, upright: { gone: false }, ...look }),
];

/** The same in a game, where another ground may replace it, and its music: `sound_bg`, unless the game calls it otherwise. */
export const world = (assets: string, ...children: Child[]): SourceNode => worldWith('sound_bg', assets, ...children);
export const worldWith = (music: string, assets: string, ...children: Child[]): SourceNode =>
  container({}, backdrop('main_bg', scenery(assets)), speaker(music, `${assets}/music`, { loop: true, category: 'music' }), children);

/** Holds what the player must see of a game, out of the notch: that is at a side of a phone that lies, and at the top of an upright one. */
export const safeRoom: Look = { safe: 'sides', narrow: { safe: false, margin: [12, 0, 12, 0] }, upright: { safe: 'bars' } };
/** The same for a game that needs more height than the shortest upright phones have: there it gets smaller. */
export const tallSafeRoom: Look = { ...safeRoom, upright: { safe: 'bars', minSize: [0, 1380], fit: 1 } };

/** A sound that code starts by the state `play`. */
export const soundState = (id: string, media: string, volume = 1): SourceNode =>
  container({ id, size: [0, 0], states: { play: sound(media, volume) } });

/** How a scene opens: `game` fades in, and its parts spring up one after the other. */
export const opening = (...ids: readonly string[]) => ({
  show: par(
    to({ alpha: [0, 1] }, 220),
    ...ids.map((id, i) => on(id, to({ scale: 0 }), wait(90 * i), to({ scale: [0, 1] }, 460, 'spring'))),
  ),
});

export interface WheelLook extends Look {
  readonly sectors: number;
  /** From the middle to the labels. */
  readonly radius?: number;
  /** Of a label, whose words run across the sector or, where it is `along`, from the rim to the hub. */
  readonly room?: readonly [width: number, height: number];
  readonly along?: boolean;
  readonly fontSize?: number;
  readonly style?: string;
  readonly labelStates?: States;
  /** In place of the picture `disc`. */
  readonly disc?: Child;
  /** Lies on each sector and turns with it. */
  readonly onSector?: (i: number) => Child;
  /** Where the pointer is not the usual one at the top. */
  readonly pointer?: Look;
}
/**
 * The pictures `disc`, `rim`, `beam` and `pointer` of a package as a wheel of 600: `wheel` turns, the pegs push `pointer`, `beam`
 * shines on what has won, and the labels are `wheel_txt_0` and so on.
 */
export function wheel(assets: string, look: WheelLook, ...hub: Child[]): SourceNode {
  const {
    sectors,
    radius = 200,
    along = false,
    fontSize = 40,
    room = along ? [150, fontSize + 10] : [110, fontSize + 10],
    style = 'label',
    disc = sprite(`${assets}/disc`, { size: full }),
    onSector,
    pointer,
    labelStates,
    ...place
  } = look;
  return container(
    { id: 'wheelMain', size: [600, 600], ...place },
    container(
      { id: 'wheel' },
      disc,
      Array.from({ length: sectors }, (_, i) =>
        container(
          { angle: (360 * i) / sectors },
          onSector?.(i),
          text('', style, {
            id: `wheel_txt_${i}`,
            y: -radius,
            size: room,
            fontSize,
            ...(along && { angle: 90 }),
            ...(labelStates && { states: labelStates }),
          }),
        ),
      ),
    ),
    sprite(`${assets}/beam`, {
      id: 'beam',
      size: full,
      alpha: 0,
      blend: 'add',
      states: { default: to({ alpha: 0 }), win: [repeat(4, to({ alpha: 0.95 }, 110), to({ alpha: 0.15 }, 130)), to({ alpha: 0.8 }, 120)] },
    }),
    sprite(`${assets}/rim`, { size: full }),
    hub,
    sprite(`${assets}/pointer`, { id: 'pointer', at: 'top', y: -56, size: [80, 110], pivot: 'top', ...pointer }),
  );
}

interface StartLook {
  /** Of the game: its scenery lies dim behind the words. */
  readonly assets: string;
  readonly title: string;
  readonly hint: string;
  /** In place of the hint where the game is a reward, and `StartPopupBonusCrazeId` in the state `show`. */
  readonly asReward?: SourceNode;
  readonly ground: string;
  readonly tint: string;
  readonly button?: readonly [id: string, caption: string];
  /** How the heroes come. */
  readonly arrives?: Step;
}
/** Says what the game is about before it begins: the node `start_popup` with the states `show` and `hide`, and its heroes. */
export const startPopup = (
  {
    assets,
    title,
    hint,
    asReward,
    ground,
    tint,
    button: [id, caption] = ['btn_start', 'bonus_start'],
    arrives = to({ scale: [0.4, 1] }, 540, 'spring'),
  }: StartLook,
  ...heroes: Child[]
): SourceNode => {
  const hide = [to({ alpha: 0 }, 180, 'in'), to({ visible: false })];
  return container(
    {
      id: 'start_popup',
      hidden: true,
      states: {
        show: [to({ visible: true }), sound('popup-open'), par(to({ alpha: [0, 1] }, 200), on('startHeroes', arrives))],
        hide,
        default: hide,
      },
    },
    backdrop('start_bg', cover(ground), scenery(assets, { brightness: 0.5 })),
    beams(tint, 0.3),
    container(
      moment.page,
      container({ id: 'startHeroes', ...moment.hero }, heroes),
      text(title, 'shout', moment.title),
      looks(
        { id: 'StartPopupBonusCrazeId', ...moment.hint },
        { default: text(hint, 'label', { size: full, fontSize: 30, wrap: true }), ...(asReward && { show: asReward }) },
      ),
      captionButton(id, caption, moment.button),
    ),
  );
};

export interface FinaleLook {
  /** What the player sees beside the win. */
  readonly hero: string;
  readonly tint?: string;
  readonly title?: string;
  readonly ribbon?: 'red' | 'gold' | 'blue' | 'purple';
}
/** Of an end that covers the game: its page bursts in, and all of it fades. */
export const covers = (page: string, ...more: Step[]): States => ({
  show: [
    to({ visible: true }),
    sound('big-win'),
    par(to({ alpha: [0, 1] }, 200), on(page, to({ scale: [0.5, 1] }, 460, 'spring')), ...more),
  ],
  hide: [to({ alpha: 0 }, 180, 'in'), to({ visible: false })],
  default: to({ visible: false }),
});

const headline = (title: string, ribbon: string): SourceNode =>
  container(moment.ribbon, sprite(`ui/ribbon-${ribbon}`, { size: full }), text(title, 'title', { size: full, margin: [90, 8, 90, 12] }));

/** Tells the win, as `endPopup` of the machine kit plays it; of a game that has brought nothing it says so without a fanfare. */
export const finale = (
  { hero, tint = '#ffd858', title = 'bonus_well_played', ribbon = 'red' }: FinaleLook,
  ...children: Child[]
): SourceNode =>
  container(
    {
      id: 'end_popup',
      hidden: true,
      states: {
        ...covers('finale', on('finaleHero', to({ angle: [-25, 0] }, 700, 'spring'))),
        nothing: [
          [visible('fanfare', false), visible('finaleWin', false), visible('finaleNothing')],
          to({ visible: true }),
          par(to({ alpha: [0, 1] }, 200), on('finale', to({ scale: [0.8, 1] }, 300))),
        ],
      },
    },
    cover('#0a0220'),
    container({ id: 'fanfare' }, beams(tint), glow(1000, tint, 0.6), coinShower(9)),
    container(
      { id: 'finale', ...moment.page },
      container({ id: 'finaleHero', ...moment.hero }, sprite(hero, { size: full, ...floating(12) })),
      container({ id: 'finaleWin' }, headline(title, ribbon), text('0', 'amount', { id: 'txt_total_win', ...moment.amount })),
      container(
        { id: 'finaleNothing', hidden: true },
        headline('bonus_next_time', 'blue'),
        text('bonus_nothing_found', 'body', { ...moment.amount, wrap: true, fontSize: 32 }),
      ),
      button(
        'btn_backToGame',
        moment.button,
        sprite('ui/button-green-large', { size: full }),
        looks(
          { id: 'btn_text' },
          Object.fromEntries(
            ['collect', 'continue'].map((word) => [
              word,
              text(`bonus_${word}`, 'button', { margin: [20, 4, 20, 14], size: full, fontSize: 44 }),
            ]),
          ),
        ),
      ),
      children,
    ),
  );

/** Opens the help page, and switches sounds, as `handleInteract` of the machine kit does. */
export const helpButtons = (): SourceNode[] => [
  roundButton('btn_moreInfo', 'help', {
    colour: 'blue',
    at: 'top left',
    x: 16,
    y: 16,
    size: 66,
    touchable: false,
    states: { up: to({ brightness: 1 }), down: to({ brightness: 0.8 }, 60), disable: to({ brightness: 0.55 }) },
  }),
  roundButton('btn_sound', 'sound', {
    at: 'top right',
    x: -16,
    y: 16,
    size: 66,
    touchable: false,
    states: { on: to({ brightness: 1, alpha: 1 }), off: to({ brightness: 0.5, alpha: 0.8 }) },
  }),
];

/** The mascot sits on the sheet and explains. */
export const explained = (look: Look, ...children: Child[]): SourceNode =>
  container(
    { size: [760, 420], y: 84, fit: 0.92, upright: { size: [640, 640], y: 130 }, ...look },
    halo(560, '#8ac8ff', { at: 'top', y: -300, alpha: 0.5 }),
    sprite('ui/popup-blue', { size: full }),
    owl({ at: 'top', y: -196, size: [230, 216], fit: 1, state: 'points', upright: { y: -322, size: [380, 357] } }),
    text('bonus_help', 'title-blue', { at: 'top', y: 30, size: [600, 52], upright: { y: 46, size: [460, 52], scale: 1.2 } }),
    children,
  );

/** A page of help over the game. The code shows and hides it. */
export const helpSheet = (id: string, close: string, page: SourceNode): SourceNode =>
  container(
    {
      id,
      hidden: true,
      acceptTouch: true,
      states: { show: [to({ visible: true }), to({ alpha: [0, 1] }, 200)], hide: [to({ alpha: 0 }, 160), to({ visible: false })] },
    },
    fill('#0a0220', { alpha: 0.7 }),
    explained({}, container({ margin: [50, 100, 50, 50] }, page), closeButton(close, { x: 14, y: -14, size: 66, touchable: false })),
  );
/** Below `pictures` of what they speak of. */
export const helpWords = (words: string, pictures: readonly string[] = []): SourceNode =>
  container(
    {},
    row(
      { at: 'top', gap: 34, size: ['own', 104], upright: { scale: 1.5, y: 26 } },
      pictures.map((picture) => sprite(picture, { size: [104, 104], stretch: 'fit' })),
    ),
    container(
      pictures.length > 0 ? { margin: [0, 112, 0, 0], upright: { margin: [0, 176, 0, 0] } } : {},
      text(words, 'body', { size: full, wrap: true, fontSize: 32, upright: fullAt(1.25) }),
    ),
  );

/** Its words differ for a game that is a reward. */
export const helpPage = (words: string, asReward = words, pictures: readonly string[] = []): SourceNode =>
  helpSheet(
    'helpPage',
    'btn_closeHelp',
    looks(
      { id: 'HelpPageBonusCrazeId' },
      {
        default: helpWords(words, pictures),
        show: helpWords(asReward, pictures),
        up: helpWords(asReward, pictures),
      },
    ),
  );

/** A strip of numbers that runs past and stops on the last one. */
export const numberReel = (id: string, name: string, count: number, last: string): SourceNode =>
  container(
    {
      id,
      size: [250, 190],
      states: { transition: [sound('spin'), on(`${id}Strip`, to({ y: [0, -count * 150] }, 2300, 'out')), sound('coins')] },
    },
    sprite('ui/panel-pink', { size: full }),
    clip(
      { margin: [12, 20, 12, 20] },
      container(
        { id: `${id}Strip` },
        [...Array.from({ length: count }, (_, i) => `${name}_${i}`), last].map((textId, i) =>
          text('', 'shout', { id: textId, y: i * 150, size: [216, 130], fontSize: 110 }),
        ),
      ),
    ),
  );
