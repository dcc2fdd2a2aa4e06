/** The shiny challenge: a stage for the cards that shine, whatever album they are from. */

import { feature } from '../../../framework/feature.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { insistOn } from '../../../runtime/insist.ts';
import { live } from '../../../runtime/live.ts';
import { stateSwitch } from '../../../runtime/observable.ts';
import { logEvent } from '../../../runtime/server.ts';
import { words } from '../../../runtime/words.ts';
import { bonusDoor } from '../../../store/user-bonuses/api.ts';
import { featureInfoSkin, infoPages } from '../../shared/feature-info/api.ts';
import { activeAlbum, albumWidget, knownAlbums, loadActiveAlbum, loadAlbum } from '../glim-cards/api.ts';
import { type OpenShinyChallenge, ShinyChallenge } from './api.ts';
import { infoSkin, loadChallenge, ShinyChallengePopup } from './challenge.ts';
import { ShinyChallengeServer } from './server.ts';
import { stageTheme } from './theme.ts';

async function openShinyChallenge(host: Host, how: OpenShinyChallenge): Promise<void> {
  const load = async (me: Host) => {
    const album = how.albumId === undefined ? await loadActiveAlbum(me) : await loadAlbum(me, how.albumId);
    return album && loadChallenge(me, album, how);
  };
  // Who has only got cards has not asked for anything that could fail.
  const isFromCards = how.navigationState === 'FROM_CARD_RECEIVE';
  const challenge = await (isFromCards ? host.attempt(load(host)) : busy(host, load));
  if (!challenge) return;
  logEvent(host, 'COLLECTIBLES_ENTER_SHINY_COLLECTION', {});
  await host.show(ShinyChallengePopup, challenge);
}

const rules = (host: Host) => [
  rulesPage(
    ...(['GlimCards/Shiny/foil', 'ui/star', 'ui/gift'] as const).map((icon, i) => ({
      icon,
      text: words(host, `shinyChallenge_rule_${i}`),
    })),
  ),
];

/** Whether the album that gets new cards has a challenge. */
const albumHasChallenge = live(
  {
    async ask(host: Host): Promise<boolean> {
      const album = await loadActiveAlbum(host);
      return album !== undefined && (await insistOn(host, host.ask(ShinyChallengeServer.state, { albumId: album.id }))) !== undefined;
    },
  },
  {
    isNone: (runs) => !runs,
    follow(now, session) {
      let last: number | undefined;
      // Features are told of the next album, but not of the end of one that has none after it.
      session.on(session.get(knownAlbums).changed, (albums) => {
        const open = activeAlbum(albums)?.id;
        if (open !== last && now.isKnown) now.outdate();
        last = open;
      });
    },
  },
);

/** In the gallery, beside the albums, while the open album has shiny cards. */
const shinyInGallery = albumWidget({
  type: 'SHINY_CHALLENGE',
  title: 'shinyChallenge_title',
  picture: 'GlimCards/Shiny/foil',
  async waiting(host) {
    return (await host.attempt(host.ask(albumHasChallenge))) ? 0 : undefined;
  },
  open: (host) => openShinyChallenge(host, {}),
});

/** Its prizes are handed out on the stage, which only opens for an album with a challenge. */
async function stageDoor(host: Host): Promise<void> {
  stateSwitch(host, host.get(albumHasChallenge), (me, stands) => stands && bonusDoor('COLLECTIBLES_SHINY')(me));
  await host.ask(albumHasChallenge);
}

export default feature({
  always: [
    stageDoor,
    answer(ShinyChallenge, { open: openShinyChallenge }),
    featureInfoSkin({ skinId: infoSkin, theme: stageTheme }),
    infoPages(infoSkin, rules),
    shinyInGallery,
  ],
});
