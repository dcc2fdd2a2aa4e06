/** Two short games of the heroes. The server gives them to the player, and keeps them until they are played. */

import { MiniGameServer } from '../../bonus/one-click/api.ts';
import { offersOneClickGame } from '../../bonus/one-click/api.ts';
import { feature } from '../../framework/feature.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { showErrorPopup } from '../../framework/toolkit/popups.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { insistOn } from '../../runtime/insist.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Unreachable } from '../../runtime/server.ts';
import { wallet } from '../../runtime/wallet.ts';
import { collectRewards, orAskAgain } from '../../store/rewards/api.ts';
import type { HeroGamePlay } from './game.ts';
import { LionPopup } from './lion.ts';
import { lionModel, skusOf } from './model.ts';
import { type HeroGamePreview, HeroesServer, heroGameTypes } from './server.ts';
import { WolfPopup } from './wolf.ts';

const log = logger('HeroesMiniGames', Category.FEATURE);

type Show = (host: Host, preview: HeroGamePreview, playing: HeroGamePlay) => Promise<boolean | undefined>;

const games: Readonly<Record<string, Show>> = {
  [heroGameTypes.LION]: (host, preview, playing) => host.show(LionPopup, { ...playing, model: lionModel(preview) }),
  [heroGameTypes.WOLF]: (host, preview, playing) => host.show(WolfPopup, { ...playing, preview }),
};

interface Held {
  readonly guid: string;
  readonly type: string;
}
const previewOf = (host: Host, { guid, type }: Held) => host.ask(HeroesServer.preview, { type, guid });

/** False when the player has left it. */
async function playHeroGame(host: Host, { guid, type }: Held, preview: HeroGamePreview | undefined): Promise<boolean> {
  if (!preview) return false;
  if (type === heroGameTypes.WOLF && preview.info.heroesOneOfThreeMiniGameRewards.length === 0) {
    log.error(`The wolf's game ${guid} has no pack of cards that can be read`);
    return false;
  }
  // The balance waits until the player has seen what they have won.
  const release = host.own(host.get(wallet).hold());
  const played = await games[type]!(host, preview, {
    async play(selection) {
      const ask = () =>
        selection === undefined
          ? host.ask(HeroesServer.playByChance, { type, guid })
          : host.ask(HeroesServer.play, { type, guid, selection });
      return (await orAskAgain(host, ask)).wedge;
    },
    collect: (me, from, won) => collectRewards(me, from, async () => (release(), skusOf(won))),
  }).finally(release);
  return played ?? false;
}

/** Games that are broken. They are tried again at the next login, not at each visit to the lobby. */
const failedGames = perSession(() => new Set<string>());

/** Games that wait are played when the player comes to the lobby. */
async function playHeldGames(host: Host): Promise<void> {
  const failed = host.get(failedGames);
  for (const type of Object.keys(games)) {
    const held = await insistOn(host, host.ask(MiniGameServer.getMiniGameInfos, { type })); // a server may have only one of them
    for (const { gameId: guid } of held?.games ?? []) {
      if (failed.has(guid)) continue;
      await interrupt(host, { rank: 'reward' }, async (me) => {
        try {
          await playHeroGame(me, { guid, type }, await previewOf(me, { guid, type })); // nobody has asked for it: nothing is covered meanwhile
        } catch (error) {
          if (me.ended) throw error;
          if (!(error instanceof Unreachable)) failed.add(guid);
          await showErrorPopup(me, { err: error });
        }
      });
    }
  }
}

export default feature({
  always: Object.keys(games).map((type) =>
    offersOneClickGame({ type, play: async (host, game) => playHeroGame(host, game, await covered(host, (me) => previewOf(me, game))) }),
  ),
  lobby: [playHeldGames],
});
