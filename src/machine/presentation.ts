import type { Size } from '../engine/nodes/values.ts';
import type { Picture } from '../engine/render/texture.ts';
import type { Random } from '../runtime/random.ts';
import type { Cell, CombinationType, Grid, Spin, Test } from './answer.ts';
import type { BigIcon } from './reels/tiles.ts';

/** A word, a small picture or an animation on an icon. It turns with the reel and jumps with the icon. */
export interface Mark {
  readonly text?: string;
  /** By its name, or one that was downloaded. */
  readonly picture?: string | Picture;
  /** A scene of the machine, as large as the symbol's cell. It plays the state in which it opens. */
  readonly scene?: string;
  readonly at?: 'middle' | 'bottom' | 'top left' | 'top right' | 'bottom left' | 'bottom right';
  /** In which the picture lies, in a cell of 150 x 138. */
  readonly size?: Size;
}
/** Rewrites what runs past on the reels of a field. */
export type StripRule = (strips: Grid, spin: Spin, random: Random, field: number) => Grid;
/** Rewrites the icons that a field shows. */
export type IconRule = (icons: Grid, spin: Spin, field: number) => Grid;

/** Is asked whenever an icon comes in on a field. One that only runs past has no cell. */
export type Marker = (
  icon: number,
  cell: Required<Cell> | undefined,
  now: { field: number; spin: Spin; bet: number; baseBet: number; random: Random },
) => Mark | undefined;

/** A scene of the machine that lies in one of its holders for as long as it is wanted. */
export interface FeatureResource {
  readonly path: string;
  /** With which answers it is brought in or taken away: only with the first, if left out. */
  readonly trigger?: 'ON_START' | 'ON_SPIN' | 'ON_START_AND_ON_SPIN';
  readonly predicate?: Test;
  /** "FeatureTopMostHolder", if left out; "UnderAllPanels" lies behind the panels. */
  readonly holderId?: string;
}

/** Shares of the usual sizes and distances on screens of one shape. */
export interface ScreenScale {
  readonly landscape?: number;
  readonly portrait?: number;
  /** In place of `landscape`, for so many reels; `wide` for more than five and for several fields. */
  readonly fourReels?: number;
  readonly wide?: number;
  readonly eightReels?: number;
  readonly tenReels?: number;
  /** Of bonus games. */
  readonly bonus?: number;
  /** From these edges of the screen to the reels. */
  readonly topPadding?: number;
  readonly leftPadding?: number;
}
/** The longer side of a screen by the shorter one. */
export const aspectRatios = {
  RATIO_4X_3: 4 / 3,
  RATIO_3X_2: 3 / 2,
  RATIO_16X_10: 16 / 10,
  RATIO_5X_3: 5 / 3,
  RATIO_16X_9: 16 / 9,
} as const;

export interface PopupOptions {
  /** How dark the machine gets behind it, from 0 to 1. */
  readonly fadeCoefficient?: number;
  /** In place of the scale at which the machine is shown. */
  readonly scale?: number;
  /** The node that the back key taps; with `ignoreEsc` the key does nothing. */
  readonly backBtn?: string;
  readonly ignoreEsc?: boolean;
  /** By which scripts open it. */
  readonly eventId?: string;
  /** It has a button with which players tell others of their win, where the device can send something. */
  readonly share?: boolean;
}

export interface WinLineOptions {
  /** The fields that show their wins: all, if left out. */
  readonly reelEngineIds?: readonly number[];
  /** By field, in place of "winLine_holder_<field>" and "slot/winLine/scene.object". */
  readonly holderIds?: Readonly<Record<number, string>>;
  readonly resourcePaths?: Readonly<Record<number, string>>;
  /** What is shown as a win: all that pay, if left out. What `lines.special` shows: all that start a series or a game. */
  readonly generalWinCombinationTypes?: readonly CombinationType[];
  readonly specialWinCombinationTypes?: readonly CombinationType[];
  /** The first of them that starts a series or a game is shown before all others. */
  readonly triggeringFirst?: boolean;
  /** Icons that get another frame of that scene than "frame", such as "empty_frame". */
  readonly winLineFrameIdToIconIdsMapping?: Readonly<Record<string, readonly number[]>>;
  /** A line of this icon plays the sound "icon_<number>" when it is first shown alone. */
  readonly iconIdSoundMapping?: Readonly<Record<number, number>>;
  /** Of these icons only lines without any other sound. */
  readonly soundsAlone?: readonly number[];
  readonly delayBetweenWinLinesMs?: number;
  /** A spin that wins nothing rests so long before the next one may follow: 200, if left out. */
  readonly noWinDelayMs?: number | ((spin: Spin) => number);
  /** Cells whose symbols take part in lines and rest all the same. */
  readonly restingCells?: (spin: Spin) => readonly string[];
  /** Symbols of a line with a wild flash three times instead of jumping. */
  readonly wildLinesBlink?: boolean;
  /** Symbols without a part in the win fade to this alpha. If left out, their whole field gets darker. */
  readonly noWinFade?: number;
  /** False: no beam runs from symbol to symbol. */
  readonly joints?: false;
  /** They don't take turns until the next spin: all lines shine again and again. */
  readonly areAlwaysTogether?: boolean;
  /** After all have taken their turn, they shine together before they do so again. */
  readonly roundsBeginTogether?: boolean;
}

/** What is seen while reels make the player wait. */
export interface Anticipator {
  /** The scene on each of them, in place of "slot/hyperSpin/reel.object". */
  readonly path?: string;
  /** A second one, behind the symbols. */
  readonly behind?: string;
  /** The node of that scene that has the states: the whole scene, if left out. */
  readonly frameNodeId?: string;
  readonly showState?: string; // "show", if left out
  readonly defaultState?: string; // "default"
  /** It goes out when its reel turns back, if left out, or only when that stands. */
  readonly until?: 'bouncing' | 'stopped';
  /** A node of the field in which they lie: "lights", if left out. */
  readonly holderId?: string;
  /** The same for what lies behind the symbols: on their reels, if left out. */
  readonly behindId?: string;
  /** The other reels get darker, in so many ms: 140, if left out. */
  readonly dims?: boolean;
  readonly dimMs?: number;
  /** These icons jump where they have already landed, or play another state of their animation. */
  readonly highlights?: readonly number[];
  readonly highlightState?: string;
}

/** For an `Anticipator` with layers of its own, in front of the symbols and behind them. Its look has `withAnticipatorLayers`. */
export const anticipatorLayers = { holderId: 'anticipators', behindId: 'anticipators_bg' } as const;

/** Who is in front among icons of one group: lower ones and then those to the right, or `invertYandX` upper ones; `X` by reel, `id` by number. */
export type IconComparison = 'YandX' | 'invertYandX' | 'X' | 'id';

export interface DrawOrder {
  readonly icons: readonly number[] | 'others';
  readonly by?: IconComparison;
  /** Only where they have landed, not while they run past. */
  readonly inView?: boolean;
}

/** The part of a recipe that says how a machine looks and sounds. */
export interface Presentation {
  /** Rewrites what the reels show when the machine opens. */
  opening?: readonly IconRule[];
  /** Rewrites what still runs past once the answer is there, on top of `strips`. */
  stripsOnAnswer?: readonly StripRule[];
  /** Rewrites the icon that comes to lie just above the result of a reel. */
  aboveResult?: ((icon: number, reel: number, of: { spin: Spin; field: number; random: Random }) => number) | undefined;
  /** Where one icon has several sizes, the first that fits is taken. */
  bigIcons?: readonly BigIcon[];
  /** By field, where icons lie that win or fly, in place of "animIcon_holder_<field>". */
  animIconHolders?: Readonly<Record<number, string>>;
  /** Icons that are drawn so many times as large as their cell. */
  oversize?: Readonly<Record<number, number>>;
  /** Icons that look like others. What sets them apart is a mark. */
  looksLike?: Readonly<Record<number, number>>;
  /** Icons that look like others, but dim. */
  dimmed?: Readonly<Record<number, number>>;
  /** Groups of icons, the first one foremost. All others lie behind them. */
  drawOrder?: readonly DrawOrder[];
  /** Icons with animations of their own play the first of these states that they have, in place of "win". */
  winAnimations?: readonly string[];
  /** An icon that shows nothing; so does -1. */
  emptyIconId?: number;
  /** Nobody else may put marks on its symbols, or on these. */
  disableWatermarkOnReels?: boolean;
  unmarkedIcons?: readonly number[];
  /** Of the cells in view, only these may carry such marks. */
  isMarkable?: (cell: Cell, spin: Spin) => boolean;
  /** Its heavy effects are left out exactly while the screen is upright, whatever the device can do. */
  savesEffectsUpright?: boolean;
  /** Captions and watermarks, by any name: `kit/marks.ts`. */
  marks?: Readonly<Record<string, Marker | undefined>>;
  /** The same, but seen only while `IconWatermarks` shows them. */
  watermarks?: Readonly<Record<string, Marker | undefined>>;
  /** By the name under which steps find the scene. */
  resources?: Readonly<Record<string, FeatureResource | undefined>>;
  /** Where it would be too large on a screen of that shape. */
  screenScale?: { readonly [R in keyof typeof aspectRatios]?: ScreenScale };
  /** By the path of the scene. */
  popups?: Readonly<Record<string, PopupOptions>>;
  /** By the id of an anticipation; one without an id has 0. */
  anticipators?: Readonly<Record<number, Anticipator>>;
  winLineOptions?: WinLineOptions;
  /** Three bets at which a promotion is at its best, while it runs. The info pages have one more for them: "slot/info/promo.object". */
  betPromotion?: (spin: Spin) => readonly number[];
  /** A toast tells of a line over all reels if this holds for the icons in it. If left out: of five of a kind on old machines, else of none. */
  noticesLine?: false | ((icons: readonly number[], wilds: readonly number[]) => boolean);
  /** Icons that sound when they land, with their sound ids. */
  specialIconsWithSound?: Readonly<Record<number, string>>;
  /** For which answers a win sounds, and reels as they stop: all, if left out. */
  playsWinSound?: Test;
  playsReelStopSound?: Test;
  /** The same for a scatter that lands on this reel. */
  playsScatterSound?: (spin: Spin, reel: number) => boolean;
  /** Sound ids and the clips that they play, beside or in place of those in `look/sounds.ts`. `false` is silent. */
  sounds?: Readonly<Record<string, string | false>>;
}

/** Scenes that every machine has, or may have; its `look.ts` can give its own under the same path. */
export const coreScenes = {
  sounds: 'slot/sounds/sounds.object',
  /** Only where icons have animations of their own: nodes "icon_<id>", or "icon_<id>_<reel>", with states such as "win" and "land". */
  icons: 'slot/icons/icons.object',
  winLine: 'slot/winLine/scene.object',
  /** Lies on a reel that makes the player wait. */
  anticipator: 'slot/hyperSpin/reel.object',
} as const;

export const topMostHolder = 'FeatureTopMostHolder';
