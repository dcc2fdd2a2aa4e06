import { Category, logger } from '../../runtime/log.ts';

const log = logger('Elevator', Category.FEATURE);

/** The hero of the castle, whose lift it is. */
export const GLIM_SHOW_CASTLE_HERO_ID = 11;
export const castleRide = { heroId: GLIM_SHOW_CASTLE_HERO_ID, gameType: 'GLIM_SHOW_CASTLE' };
export const supportedHeroMiniGames = [castleRide];

/** Floors, counted from 0, on which something new begins. */
export const ElevatorLevelSettings = {
  grabAndGoActivationLevel: 7,
  sharkTutorialLevel: 6,
  tutorialEndPopupLevel: 7,
  miniGameInfoShowLevel: 0,
} as const;

/** The weekly time challenge that floors count for. */
export const actChallengeKey = 'elevator-act';
export const adPlacement = 'ELEVATOR_EXTRA_PICK';
/** A ride that has begun is recovered as "ELEVATOR:its id". */
export const recoveryType = 'ELEVATOR';

/** How-to-play pages: those of a building's own, or else ours. */
export const infoSkinId = 'Elevator';
export const infoPagesTag = (heroId: number): string => `elevator_info_pages_${heroId}`;
export const infoAssetKey = (assetKey: string): string => assetKey && `${assetKey}-info`;

const assetKeyDefaultConfigLabel = 'freemium';

/** The dynamic asset with the pictures of a building: a longer one looks different. */
export function assetKeyPerConfig(assetKey: string, label: string): string {
  if (!assetKey.trim()) {
    log.warn('GetAssetKeyPerConfig : Asset key is undefined or empty.');
    return '';
  }
  if (!label.trim()) log.warn('Missing configuration label! Switched to default.');
  return `${assetKey}-${(label.trim() || assetKeyDefaultConfigLabel).toLowerCase()}`;
}
