import type { Content } from '../engine/content/content.ts';
import { SOON } from '../engine/content/downloads.ts';
import { Game } from '../engine/game/game.ts';
import type { StartStep } from '../framework/start-up.ts';
import { timeBonusInfo } from '../store/time-bonuses/api.ts';
import { games } from './catalogue/catalogue.ts';
import { posters } from './server.ts';

export const packages = ['Lobby', 'TopPanel', 'BottomBar2023', 'MachineBadges'];

/** Brings what the lobby shows. It stays in memory for a while, and the lobby holds it from then on. */
export async function fetchLobby(content: Content): Promise<void> {
  for (const held of await Promise.all(packages.map((id) => content.open(id, SOON)))) held.dispose();
}

/** With this the lobby is complete when it opens. */
export const lobbySteps: Readonly<Record<string, StartStep>> = {
  lobbyPackages: { run: (session) => fetchLobby(session.get(Game).content) },
  games: { run: (session) => session.get(games).ready() },
  posters: { critical: false, lobbyWaits: false, run: (session) => session.ask(posters) }, // the machines wait a moment for them
  timedBonus: { critical: false, run: (session) => session.ask(timeBonusInfo) },
};
