import { popup } from '../../../framework/popups/popup.ts';
import { personParts, showPerson } from '../../../framework/views/people.ts';
import { build, button, closes, holder, label, picture, sceneView } from '../../../framework/views/view.ts';
import { isServed } from '../../../runtime/bus.ts';
import { logEvent } from '../../../runtime/server.ts';
import { plural, words } from '../../../runtime/words.ts';
import { ClanWall } from '../../clans/wall/api.ts';
import type { Card } from '../glim-cards/api.ts';
import { hand } from '../glim-cards/kit/api.ts';
import type { ClanInfo } from './clan-info.ts';
import { thankYou } from './server.ts';

const Contributor = sceneView('GlimCardsVer2/Clans/Contributor/sceneContributor.object', personParts());
/** So many have room. */
const mostContributors = 5;
/** More cards overlap, and only slivers of the finders' portraits would look out between them. Whose the only card is stands below it. */
const withPortraits = { least: 2, most: 5 };

interface FromClan {
  readonly cards: readonly Card[];
  readonly clan: ClanInfo | undefined;
  /** Members who have found them. */
  readonly givers: ClanInfo['clanMembers'];
  /** Then they leave again by themselves. */
  readonly isInGame: boolean;
}
const closesAfterMs = 8000;

export const ClansCardsReceivedPopup = popup(
  'GlimCardsVer2/Clans/CardsReceived/sceneClansCardsReceived@.object',
  {
    logo: picture('clanLogo', 'fit'),
    text: label('clanCardsTxt'),
    cards: holder('clanCards'),
    foundBy: holder('foundBy'),
    contributors: holder('contributors'),
    more: label('moreFindersTxt'),
    thanks: button('thanksBtn'),
    thanksText: label('thanksTxt'),
    album: closes('toAlbumBtn', 'ALBUM'),
    close: closes('closeBtn', 'CLOSE'),
  },
  async (view, { cards, clan, givers, isInGame }: FromClan, host) => {
    view.logo.picture = clan?.clanLogo ?? '';
    view.text.text = plural(host, 'clanCards_found_{0}', cards.length);
    view.thanks.visible = clan !== undefined && isServed(host, ClanWall.sendStatus);
    host.on(view.thanks.tapped, async () => {
      if (!clan) return;
      logEvent(host, 'COLLECTIBLES_SAY_THANKS_CLICKED', {});
      view.thanks.enabled = false;
      const isSent = await host.ask(ClanWall.sendStatus, { wallId: clan.clanId, assetId: thankYou });
      view.thanks.enabled = !isSent; // they can try again
      if (isSent) view.thanksText.text = words(host, 'clanCards_thanked');
    });
    view.foundBy.hidden = givers.length === 0;
    for (const { userName: name, avatar } of givers.slice(0, mostContributors))
      showPerson(await build(host, Contributor, view.contributors), { name, avatar });
    const others = givers.length - mostContributors;
    view.more.text = others > 0 ? `+${others}` : '';
    view.more.hidden = others <= 0;
    const isTold = cards.length >= withPortraits.least && cards.length <= withPortraits.most;
    const shown = isTold ? cards : cards.map((card) => ({ ...card, contributorIconUrl: '' }));
    const { deal } = await hand(host, view.cards, shown, 0.55);
    host.start((me) => me.animate(deal));
    if (!isInGame) return undefined;
    await host.delay(closesAfterMs);
    return 'CLOSE' as const;
  },
  { assets: 'GlimCards/Card', showing: 'empty' },
);
