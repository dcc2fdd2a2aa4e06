import { type Flag, segments } from '../../runtime/server/flags.ts';
import type { UIConfiguration } from './configuration.ts';

/** Open to everybody, unless they have a flag. */
const olderIcons = {
  CLANS: 1,
  GLIM_CARDS: 2,
  REWARDS: 3,
  NEWS_FEED: 4,
  LEADERBOARD: 5,
  GIFTS: 6,
  SNAKES_AND_LADDERS: 7,
  GLIM_CLUB: 8,
} as const;
/** Each has a flag. */
const newerIcons = {
  MEGA_WIN_PARTY: 20,
  QUEST: 21,
  MISSIONS_CENTER: 22,
  SPINNERS_LEAGUE: 23,
  PIGGY_BANK: 24,
  STAR_WHEEL: 25,
  PRIZE_CRAZE: 26,
  DAILY_TREAT: 27,
  DASHES: 28,
  LEVEL_MAP: 29,
  CHASE: 30,
  TREAT: 31,
  HEROES: 32,
} as const;
/** The icons of the lower bar, as the server numbers them. */
export const featureIcons = { ...olderIcons, ...newerIcons };
export type FeatureIcon = keyof typeof featureIcons;

type FeatureIconSegmentMap = Record<keyof typeof newerIcons, Flag> & Partial<Record<keyof typeof olderIcons, Flag>>;
const FEATURE_STRING_ICON_MAP: FeatureIconSegmentMap = {
  CLANS: segments.CLANS,
  GLIM_CARDS: segments.COLLECTIBLES,
  MEGA_WIN_PARTY: 'vuzuRorOvaze',
  QUEST: 'Quest',
  MISSIONS_CENTER: 'MissionsCenter',
  SPINNERS_LEAGUE: 'spinnersLeague',
  PIGGY_BANK: 'piggyBankV2',
  STAR_WHEEL: 'wheelOfStarsV2',
  PRIZE_CRAZE: 'prizeCraze',
  DAILY_TREAT: 'myDailyTreat',
  DASHES: 'dashes',
  LEVEL_MAP: 'levelMap',
  CHASE: 'xHunt',
  TREAT: 'xTreat',
  HEROES: 'glimHeroes',
};

export function passesSegmentFilter(hasFlag: (flag: Flag) => boolean, icon: FeatureIcon): boolean {
  const flag = FEATURE_STRING_ICON_MAP[icon];
  if (flag !== undefined) return hasFlag(flag);
  if (icon in olderIcons) return true;
  throw new Error(`Make sure you mapped your feature icon for ${icon} to a segment in FeatureIconSegmentMap`);
}

const side = (...groups: FeatureIcon[][]) => ({ groups: groups.map((group) => ({ icons: group.map((icon) => featureIcons[icon]) })) });

/** For a server that says nothing, or nothing that makes sense. */
export const usualSides = {
  leftSide: side(['CLANS'], ['GLIM_CARDS'], ['QUEST'], ['LEVEL_MAP'], ['MISSIONS_CENTER'], ['LEADERBOARD']),
  rightSide: side([
    'DASHES',
    'TREAT',
    'CHASE',
    'HEROES',
    'NEWS_FEED',
    'GIFTS',
    'SPINNERS_LEAGUE',
    'PRIZE_CRAZE',
    'MEGA_WIN_PARTY',
    'SNAKES_AND_LADDERS',
    'PIGGY_BANK',
    'STAR_WHEEL',
    'DAILY_TREAT',
    'GLIM_CLUB',
    'REWARDS',
  ]),
};

const names = new Map(Object.entries(featureIcons).map(([name, id]) => [id as number, name as FeatureIcon]));

/**
 * Which icons stand where: those that this client knows, each once, as far as they pass. An icon may be the only way to its
 * feature, so what a layout leaves out follows at the end.
 */
export function arrangeIcons(
  settings: UIConfiguration['bottomPanelSettings'] | undefined,
  passes: (icon: FeatureIcon) => boolean,
): { left: FeatureIcon[]; right: FeatureIcon[] } {
  const { leftSide, rightSide } = settings?.leftSide || settings?.rightSide ? settings : usualSides;
  const seen = new Set<FeatureIcon>();
  const filter = ({ icons }: { icons: readonly number[] }) =>
    icons.flatMap((id) => names.get(id) ?? []).filter((icon) => !seen.has(icon) && seen.add(icon) && passes(icon));
  const [left, right]: [FeatureIcon[], FeatureIcon[]] = [[], []];
  for (const [first, ...others] of leftSide?.groups.map(filter) ?? []) {
    if (first) left.push(first);
    right.unshift(...others);
  }
  right.push(...(rightSide?.groups.flatMap(filter) ?? []), ...filter({ icons: [...names.keys()] }));
  return { left, right };
}
