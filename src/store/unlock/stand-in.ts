import type { Flag } from '../../runtime/server/flags.ts';
import { calendar, unlockLevelOf } from '../../stand-in/calendar.ts';
import { keeps } from '../../stand-in/player.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { UnlockServer, type UnlockState } from './server.ts';

type Look = Pick<UnlockState, 'title' | 'picture'>;
const unannounced: Look = { title: '', picture: '' };
const announced = new Map<Flag, Look>();
/** Tells the client of a feature's level in the calendar: `announcesUnlock('Clans', { title: 'clans_title', picture: 'ui/shield' })`. */
export const announcesUnlock = (flag: Flag, look: Look): void => void announced.set(flag, look);

/** Who is further than that when the server first looks has had the feature all along. */
const shownTo = keeps('unlockedFeatures', ({ level }): string[] =>
  [...announced.keys()].filter((flag) => unlockLevelOf(flag) <= level).map(String),
);

export const unlockStandIn = standIn(UnlockServer, {
  features: (player) => ({
    features: [...new Set([...announced.keys(), ...calendar.keys()])].map((flag) => {
      const [feature, unlockLevelId, look] = [String(flag), unlockLevelOf(flag), announced.get(flag)];
      return {
        feature,
        unlockLevelId,
        isShown: !look || unlockLevelId <= 1 || shownTo(player).includes(feature),
        ...(look ?? unannounced),
      };
    }),
  }),
  update(player, { feature, isShown }) {
    const shown = shownTo(player);
    if (isShown && !shown.includes(feature)) shown.push(feature);
    if (!isShown && shown.includes(feature)) shown.splice(shown.indexOf(feature), 1);
    return {};
  },
});
