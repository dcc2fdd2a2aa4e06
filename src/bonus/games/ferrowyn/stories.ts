import type { Host } from '../../../runtime/host.ts';
import { IGamerSettings } from '../../../runtime/settings.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { playTapsGame } from './game.ts';
import { TapsGameServer } from './server.ts';
import { giveTapGame, tapGamesOf } from './stand-in.ts';

async function opens(host: Host): Promise<void> {
  host.get(IGamerSettings).set('tutorial_FerrowynTapGameTutorial', 'done');
  await playTapsGame(host, await host.ask(TapsGameServer.current));
}

/** The first round is over, after so many taps. */
function drummed(player: Player, isOnUs: boolean): void {
  giveTapGame(player);
  const game = tapGamesOf(player).game!;
  game.isOnUs = isOnUs;
  game.isPromo = !isOnUs;
  const rewards = [
    { type: 'COINS', amount: 400_000, sphereId: 0 },
    { type: 'GEMS', amount: 3, sphereId: 0 },
  ] as const;
  game.rounds.FREEMIUM = { rewards, jackpot: 2_000_000, taps: rewards.length };
}

export default stories(
  // A game that is there from the start would open by itself as well, and then be played twice.
  { isAlone: true, happens: giveTapGame, opens },
  {
    drum: { sees: 'tapToStart', closes: ['back'] },
    'the end of a round': { taps: ['hitBtn'], sees: 'finishBtn', closes: ['finishBtn', 'back'] },
    'a round found again': { happens: (player) => drummed(player, true), sees: 'basket', closes: ['finishBtn', 'closeBtn', 'rightBtn'] },
    'golden drum': {
      happens: (player) => drummed(player, false),
      taps: ['finishBtn'],
      sees: 'benefitsBox',
      closes: ['closeBtn', 'rightBtn'],
    },
    'golden drum as a gift': {
      happens: (player) => drummed(player, true),
      taps: ['finishBtn'],
      sees: 'freeBtn',
      closes: ['closeBtn', 'rightBtn'],
    },
  },
);
