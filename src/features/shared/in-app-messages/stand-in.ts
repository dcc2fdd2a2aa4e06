import { hears, LoggedIn } from '../../../stand-in/events.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { inAppMessagesFor, operators } from '../../../stand-in/operators.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { UserMessagesServer } from '../../../store/requests/api.ts';
import { InAppMessage } from './message.ts';
import { InAppServer } from './server.ts';

export const inboxOf = keeps('inApps', () => ({ logins: 0, viewed: [] as string[], chosen: {} as Record<string, string> }));
hears(LoggedIn, (player) => void inboxOf(player).logins++);

/** Popups leave a player alone during their first visits. */
export const isRegular = (player: Player): boolean => player.level >= 10 && inboxOf(player).logins >= 3;

const worded = (name: string) => ({
  url: `InApps/${name}`,
  ...Object.fromEntries(['title', 'line', 'body', 'caption'].map((part) => [part, `inapp_${name}_${part}`])),
});
const invite = { action: 'SHARE_REFERRAL_INVITATION_LINK' };
const friendsBanner = { id: 'friends-banner', priority: 1, ...worded('friends'), data: { type: 'DYNAMIC_BANNERS', ...invite } };
const friendsPopup = (player: Player) => ({
  id: 'friends-popup',
  priority: 1,
  ...worded('friends'),
  assetId: 'inapp_friends',
  triggers: isRegular(player) ? ['COLLECT_SPECIAL_BONUS'] : [],
  data: { type: 'POPUP', ...invite, ctaId: 'invite', actionId: 'share' },
});

operators({
  on: ['inAppUpdateFromAssets'],
  assets: {
    inapp_friends: Object.entries(worded('friends')).map(([name, data]) =>
      name === 'url' ? { name: 'image', kind: 'IMAGE', data } : { name, kind: 'TEXT', data },
    ),
  },
  messages: [
    { id: 'piggy-banner', priority: 2, ...worded('piggy'), data: { type: 'LOBBY_BANNER', action: 'OPEN_PIGGY_BANK_V2_ARENA' } },
    (player) => (isOn(player, 'referralInvite') ? friendsBanner : undefined),
    (player) => (isOn(player, 'referralInvite') ? friendsPopup(player) : undefined),
  ],
});

export const inAppsStandIn = {
  ...standIn(InAppServer, {
    messages: (player) => ({
      messages: inAppMessagesFor(player).map(
        (one) => ({ ...one, isViewed: inboxOf(player).viewed.includes(String(one.id)) }) as InAppMessage,
      ),
    }),
  }),
  ...standIn(UserMessagesServer, {
    viewed(player, { id }) {
      const { viewed } = inboxOf(player);
      if (!viewed.includes(id)) viewed.push(id);
      return {};
    },
    userAction(player, { id, dynamicInAppData }) {
      inboxOf(player).chosen[id] = dynamicInAppData.actionId;
      return {};
    },
  }),
};
