/*
 * Holds the worlds of the machines as plain records of a scene, five symbols and a set of colours.
 * Eleven are written out, and `inOtherLight` derives seven more from six of them by turning hues
 * and replacing id, seed and symbols. All is done once, when the module loads, and `themes` is the
 * one list that leaves it. A colour changed in a written record therefore also changes in those
 * derived from it.
 */
import { type Metal, turnHue } from './draw/colours.ts';
import type { SymbolName } from './draw/symbols.ts';

/**
 * A tuple, so four or six symbols fail the type check. A symbol named twice doesn't, and neither
 * does a wrong order, though the order tells which pays best.
 */
type Five = readonly [SymbolName, SymbolName, SymbolName, SymbolName, SymbolName];

/** The world in which a machine plays: its background, and the colours of everything that stands in front of it. */
export interface Theme {
  /**
   * Different for each entry of `themes`. A derived theme has to bring its own, or it would keep
   * that of its base.
   */
  readonly id: string;
  /**
   * Not unique: 'night-city' and 'golden-city' share 'city', and a derived theme keeps the scene
   * of its base.
   */
  readonly scene: 'city' | 'ocean' | 'desert' | 'candy' | 'jungle' | 'ice' | 'meadow' | 'castle' | 'stage' | 'cave';
  /** The five that pay most on its machines, the best one first. */
  readonly symbols: Five;
  /** Four colours from top to bottom. */
  readonly sky: readonly [string, string, string, string];
  /** Three depths, each darker than the last. */
  readonly far: string;
  readonly mid: string;
  readonly near: string;
  /**
   * `inOtherLight` leaves this as it is, along with `frame` and `reel`: 'emerald-castle' has the
   * same light as 'castle'.
   */
  readonly light: string;
  readonly accent: string;
  /**
   * In the themes below, the first four tones go from pale to dark, and the fifth is a light one
   * again.
   */
  readonly frame: Metal;
  /** Dark enough for white text. */
  readonly panel: readonly [light: string, dark: string];
  /** Two pale tones behind the symbols. */
  readonly reel: readonly [middle: string, edge: string];
  readonly glow: string;
  /** Other towers, hills and trees of the same scene. */
  readonly seed?: number;
}

/**
 * Has no seed of its own. The two others with towers, 'golden-city' and 'carnival', bring 31 and
 * 12 so as to differ from it.
 */
const nightCity: Theme = {
  id: 'night-city',
  scene: 'city',
  symbols: ['seven', 'bar', 'bell', 'diamond', 'melon'],
  sky: ['#0c0638', '#3a1280', '#c43aa8', '#ff9a6a'],
  far: '#3b1a86',
  mid: '#24105e',
  near: '#12073a',
  light: '#ffd66a',
  accent: '#ff4fb4',
  frame: ['#fff6b8', '#ffcf3f', '#e58a12', '#8a4206', '#ffd86a'],
  panel: ['#5a2bb0', '#2a1068'],
  reel: ['#fff9ec', '#f3dcc4'],
  glow: '#ff7ad9',
};
/**
 * Base of two others, 'amber-bay' and 'violet-reef', so a change here shows in three worlds. Its
 * sky darkens downwards, contrary to that of the desert.
 */
const ocean: Theme = {
  id: 'ocean',
  scene: 'ocean',
  symbols: ['pearl', 'turtle', 'seahorse', 'starfish', 'anchor'],
  sky: ['#5fe6f5', '#149ad6', '#0b4fa8', '#061f5c'],
  far: '#1a86c8',
  mid: '#0d5aa0',
  near: '#06305f',
  light: '#d6ffff',
  accent: '#ff7f6a',
  frame: ['#f4ffff', '#8ff0ee', '#25a6bd', '#0a4a7c', '#9df5ee'],
  panel: ['#1686c4', '#083a80'],
  reel: ['#f4feff', '#c4e8f4'],
  glow: '#7df3ff',
};
/**
 * Base of 'oasis', whose colours are these turned by -140 degrees, while the gold of the frame
 * stays.
 */
const desert: Theme = {
  id: 'desert',
  scene: 'desert',
  symbols: ['lamp', 'camel', 'dagger', 'carpet', 'vase'],
  sky: ['#3a1a6e', '#c2416a', '#ff8c4a', '#ffdc86'],
  far: '#d9743f',
  mid: '#b5502f',
  near: '#6e2424',
  light: '#fff0b0',
  accent: '#19c4b4',
  frame: ['#fff8c4', '#ffd24a', '#dd8a1a', '#7c3a0a', '#ffdf7a'],
  panel: ['#a8442e', '#571a34'],
  reel: ['#fff7df', '#f2d29c'],
  glow: '#ffc45a',
};
const candy: Theme = {
  id: 'candy',
  scene: 'candy',
  symbols: ['cake', 'cupcake', 'lollipop', 'donut', 'gummy'],
  sky: ['#7ad7ff', '#c6b4ff', '#ffb3e0', '#fff0d2'],
  far: '#ffa6d8',
  mid: '#ff7cc0',
  near: '#c93a98',
  light: '#ffffff',
  accent: '#3fd6b8',
  frame: ['#ffffff', '#ffc4e6', '#ff6fb8', '#b81f7c', '#ffd6ee'],
  panel: ['#f060b0', '#8a2a9c'],
  reel: ['#ffffff', '#ffe0f0'],
  glow: '#ffffff',
};
/**
 * Base of 'moonlit-garden'. The pale yellow at the top of this sky is turned there by 66 degrees
 * like the rest.
 */
const jungle: Theme = {
  id: 'jungle',
  scene: 'jungle',
  symbols: ['mask', 'parrot', 'drum', 'orchid', 'cocoa'],
  sky: ['#f6ffb0', '#8fdc6a', '#2a8f5c', '#0c4a44'],
  far: '#3f9a5a',
  mid: '#1f6e46',
  near: '#0b3a2e',
  light: '#f8ffb8',
  accent: '#ff9a2e',
  frame: ['#fdf7b4', '#e6c23c', '#a8741c', '#4e3208', '#f0d25a'],
  panel: ['#2a8a54', '#0d4236'],
  reel: ['#fdffec', '#dfe8ba'],
  glow: '#d8ff6a',
};
/**
 * Base of 'winter-dawn', which keeps four of these symbols in another order and has an apple for
 * the penguin.
 */
const ice: Theme = {
  id: 'ice',
  scene: 'ice',
  symbols: ['penguin', 'snowflake', 'igloo', 'mittens', 'lantern'],
  sky: ['#08134e', '#1d4fa6', '#5fc0ea', '#e0f8ff'],
  far: '#8ccdf0',
  mid: '#5a9ad8',
  near: '#2a5aa8',
  light: '#ffffff',
  accent: '#8a5cff',
  frame: ['#ffffff', '#cdeeff', '#6fb4ea', '#28569c', '#e2f6ff'],
  panel: ['#3a7cd0', '#172f80'],
  reel: ['#fbfeff', '#d3e8f8'],
  glow: '#a8f0ff',
};

const meadow: Theme = {
  id: 'meadow',
  scene: 'meadow',
  symbols: ['sunflower', 'butterfly', 'basket', 'ladybug', 'apple'],
  sky: ['#3aa8f0', '#8ad8ff', '#d8f4ff', '#fff6c8'],
  far: '#9ad85a',
  mid: '#5cb83a',
  near: '#1f7a2e',
  light: '#fffbd0',
  accent: '#f0503a',
  frame: ['#fff8c4', '#ffd24a', '#dd8a1a', '#7c3a0a', '#ffdf7a'],
  panel: ['#3a9a3a', '#125a34'],
  reel: ['#fffef0', '#f2ecc0'],
  glow: '#fff08a',
};
/**
 * Base of 'emerald-castle', which turns these purples by -105 degrees.
 */
const castle: Theme = {
  id: 'castle',
  scene: 'castle',
  symbols: ['crown', 'crystal-ball', 'spell-book', 'potion', 'key'],
  sky: ['#120a4a', '#43208f', '#a048c0', '#ffb0a0'],
  far: '#6a4ab8',
  mid: '#4a2f92',
  near: '#1c0f52',
  light: '#ffe08a',
  accent: '#e8487a',
  frame: ['#fff6d8', '#ffd86a', '#e0922a', '#7a3a10', '#ffe08a'],
  panel: ['#7a3ac8', '#32126e'],
  reel: ['#fffaff', '#ead8f4'],
  glow: '#ffb0f0',
};

/**
 * The second written theme with the scene 'city'. Its seed is what makes its towers stand
 * otherwise than those of 'night-city'.
 */
const goldenCity: Theme = {
  id: 'golden-city',
  scene: 'city',
  symbols: ['car', 'dice', 'cocktail', 'heels', 'seven'],
  sky: ['#4a0c3a', '#c02a48', '#ff8a3a', '#ffe08a'],
  far: '#a8383c',
  mid: '#6a1630',
  near: '#320820',
  light: '#fff0a0',
  accent: '#ffc42e',
  frame: ['#fff6b8', '#ffcf3f', '#e58a12', '#8a4206', '#ffd86a'],
  panel: ['#b8243c', '#540a2a'],
  reel: ['#fff4d0', '#f6cc84'],
  glow: '#ffc45a',
  seed: 31,
};
/**
 * The sky is lightest in its third tone and goes back to the second one at the bottom.
 */
const stage: Theme = {
  id: 'stage',
  scene: 'stage',
  symbols: ['top-hat', 'guitar', 'trumpet', 'microphone', 'notes'],
  sky: ['#070a3a', '#14207a', '#2a3cb0', '#14207a'],
  far: '#d08a4a',
  mid: '#8a4424',
  near: '#34102a',
  light: '#fff0b0',
  accent: '#d81c44',
  frame: ['#fff6b8', '#ffcf3f', '#e58a12', '#8a4206', '#ffd86a'],
  panel: ['#2c3cb0', '#10145a'],
  reel: ['#fffaf0', '#e4dcf4'],
  glow: '#8ad0ff',
};
/**
 * Shares the diamond with 'night-city': a symbol may belong to several worlds, and to a different
 * rank in each.
 */
const cave: Theme = {
  id: 'cave',
  scene: 'cave',
  symbols: ['diamond', 'cart', 'helmet', 'pickaxe', 'dynamite'],
  sky: ['#0a1038', '#123a6a', '#14708a', '#0c2a52'],
  far: '#1c4a80',
  mid: '#182c66',
  near: '#0e1240',
  light: '#ffe08a',
  accent: '#e05aff',
  frame: ['#ffe8d0', '#f0a468', '#b85a2a', '#5a240e', '#f8bc88'],
  panel: ['#1a7090', '#0e2450'],
  reel: ['#f6fffe', '#cfe6e8'],
  glow: '#5af0e0',
};

/** The same world in another light: all hues but those of metal and reels are turned, and its towers, hills and trees stand elsewhere. */
const inOtherLight = (theme: Theme, id: string, degrees: number, seed: number, symbols: Five): Theme => {
  // One angle for all colours of a theme, so their hues keep their distances from each other.
  const turned = (colour: string) => turnHue(colour, degrees);
  const { sky, panel } = theme;
  // The copy comes first, so that what follows replaces the values of the base. A colour added to
  // `Theme` would come through unturned until it is listed here as well. Sky and panel are turned
  // one by one because `map` would give a `string[]`, which doesn't fit their tuples.
  return {
    ...theme,
    id,
    seed,
    symbols,
    sky: [turned(sky[0]), turned(sky[1]), turned(sky[2]), turned(sky[3])],
    panel: [turned(panel[0]), turned(panel[1])],
    far: turned(theme.far),
    mid: turned(theme.mid),
    near: turned(theme.near),
    accent: turned(theme.accent),
    glow: turned(theme.glow),
  };
};

/**
 * The arguments after the base are id, degrees, seed and symbols: 'carnival' is the night city
 * turned by 58 degrees with seed 12. The symbols are always given anew, so those of a base can
 * change without touching the themes derived from it.
 */
export const themes: readonly Theme[] = [
  nightCity,
  ocean,
  desert,
  candy,
  jungle,
  ice,
  meadow,
  castle,
  goldenCity,
  stage,
  cave,
  inOtherLight(nightCity, 'carnival', 58, 12, ['microphone', 'cocktail', 'heels', 'notes', 'dice']),
  inOtherLight(ocean, 'amber-bay', 186, 15, ['anchor', 'starfish', 'parrot', 'lantern', 'turtle']),
  inOtherLight(ocean, 'violet-reef', 62, 22, ['seahorse', 'pearl', 'diamond', 'starfish', 'turtle']),
  inOtherLight(desert, 'oasis', -140, 5, ['carpet', 'lamp', 'ruby', 'vase', 'camel']),
  inOtherLight(jungle, 'moonlit-garden', 66, 18, ['orchid', 'butterfly', 'parrot', 'lantern', 'ladybug']),
  inOtherLight(ice, 'winter-dawn', 60, 26, ['igloo', 'lantern', 'mittens', 'apple', 'snowflake']),
  inOtherLight(castle, 'emerald-castle', -105, 9, ['spell-book', 'emerald', 'key', 'dagger', 'potion']),
];
