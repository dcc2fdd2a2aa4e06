import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import type { Host } from '../../../runtime/host.ts';
import { stateSwitch } from '../../../runtime/observable.ts';
import { followMessage, inAppBanner, type InAppMessage, messagesNow, trackPosterImpression } from '../../shared/in-app-messages/api.ts';
import { ClanBannersOutlet, type ClanVisit } from '../clans/api.ts';
import { type Banner, bannerSources, clanBanner } from './api.ts';
import { birthdayYears, clanBackgroundBanner, clanBirthdayBanner } from './own-banners.ts';
import { rotate } from './rotation.ts';

const bannerOf = (message: InAppMessage, { close }: ClanVisit): Banner => ({
  ...inAppBanner(message),
  async clicked(me) {
    // The room opens below the clan's popup, where nobody would see it.
    if ((await followMessage(me, message, 'CLAN_LOBBY')) === 'OPEN_CLASSIC_ROOM') close('CLOSED');
  },
});

/** What the operators want to tell comes last, and what always hangs there only when there is nothing else. */
async function bannersOnCard(host: Host, into: SceneNode, visit: ClanVisit): Promise<void> {
  await host.wait(visit.lobby.ready());
  const sources = host.get(bannerSources).value;
  const asked = await Promise.all(sources.map((source) => host.attempt(Promise.resolve(source(host, visit)))));
  const own = asked.filter((banner) => banner !== undefined);
  let before: InAppMessage | undefined;
  stateSwitch(host, messagesNow(host, 'CLAN_LOBBY'), (me, messages) => {
    const banners = [...own, ...messages.map((message) => bannerOf(message, visit))];
    const usual = visit.role === 'GUEST' ? [] : [clanBackgroundBanner({ backgroundImageUrl: 'Clans/Banners/bunting' })];
    const shown = banners.length > 0 ? banners : usual;
    return rotate(me, into, shown, (banner) => {
      const message = messages.find((one) => one === banner.dataModel);
      if (message) trackPosterImpression(me, message, before);
      before = message;
    });
  });
}

const birthday = clanBanner((_, { lobby }) => {
  const { name: clanName, createdAt } = lobby.value.clanModel;
  const years = birthdayYears(createdAt);
  return years > 0 ? clanBirthdayBanner({ backgroundImageUrl: 'Clans/Banners/party', clanName, birthdayYears: years }) : undefined;
});

export default feature({ always: [birthday, fill(ClanBannersOutlet, bannersOnCard)] });
