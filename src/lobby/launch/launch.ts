import { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { IObservableViewContext } from '../../framework/feature.ts';
import { GenericPopup } from '../../framework/popups/generic.ts';
import { Machine } from '../../machine/api.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Signal } from '../../runtime/signal.ts';
import { wallet } from '../../runtime/wallet.ts';
import { words } from '../../runtime/words.ts';
import { type Launch, launchStack, Lobby } from '../api.ts';
import { type GameModel, games } from '../catalogue/catalogue.ts';
import { goIn } from './opening.ts';
import { pushLaunch, isFromMachine } from './launch-stack.ts';

const log = logger('Launch', Category.APPLICATION);

/** The way out of the lobby: machines that the player opens. */
export const door = perSession(() => new Signal<number>());
/** The machine that they have chosen last. While a popup or the way there goes on, taps on others do nothing. */
const choice = perSession((): { machine?: GameModel; isGoingOn: boolean } => ({ isGoingOn: false }));

/** Opens a machine, if it is there for the player. `tile` is where they have seen it. */
export async function launch(host: Host, wanted: Launch, tile?: SceneNode): Promise<{ isLaunched: boolean }> {
  const known = host.get(games);
  await host.wait(known.ready());
  const game = known.getById(wanted.machineId);
  const chosen = host.get(choice);
  if (!game?.canOpen || chosen.isGoingOn) return { isLaunched: false };
  const isUnlocked = game.isUnlocked(host.get(wallet).status.level);
  log.info(`Game ${game.gameId} clicked`);
  chosen.machine = game;
  if (isUnlocked) await download(host, game);
  if (chosen.machine !== game || chosen.isGoingOn) return { isLaunched: false }; // they have changed their mind meanwhile
  chosen.isGoingOn = true;
  try {
    if (isUnlocked) await goIn(host, game, tile);
    else await tellLevel(host, game);
  } finally {
    chosen.isGoingOn = false;
  }
  if (isUnlocked) leave(host, game, wanted);
  return { isLaunched: isUnlocked };
}

function leave(host: Host, { gameId }: GameModel, { launchSource = 'LOBBY', additionalId = '', originId = '' }: Launch): void {
  const isInMachine = host.get(IObservableViewContext).viewContextApplicationState === 'GAME';
  const stack = host.get(launchStack);
  const before = isFromMachine(launchSource) ? stack.way : [];
  stack.way = pushLaunch(before, { source: launchSource, additionalId, originId }, isInMachine ? stack.machine : undefined);
  stack.machine = gameId;
  if (isInMachine) host.publish(Machine.leave, { to: gameId });
  else host.get(door).emit(gameId);
}

export const tellLevel = (host: Host, { facts: { level } }: GameModel) =>
  host.show(GenericPopup, {
    title: words(host, 'lobby_locked_title'),
    lines: [words(host, 'lobby_locked_level', level), words(host, 'lobby_locked_more')],
    buttons: [words(host, 'lobby_locked_ok')],
    picture: 'ui/lock',
    close: false,
  });

/** Brings what the machine shows. If that takes long, its tile tells how far it has got. */
async function download(host: Host, game: GameModel): Promise<void> {
  const { content } = host.get(Game);
  const known = host.get(games);
  const { packages } = game.facts;
  let come = 0;
  const show = () => known.showDownload(game, come / packages.length);
  const bring = async (id: string) => {
    const held = await content.open(id);
    held.dispose(); // it stays in memory for a while, and the machine holds it from then on
    come++;
    if (game.download !== undefined) show();
  };
  const slow = setTimeout(show, 150);
  const began = performance.now();
  try {
    await host.wait(Promise.all(packages.map(bring)));
    host.publish(Lobby.downloaded, { machine: game.gameId, ms: performance.now() - began });
  } finally {
    clearTimeout(slow);
    if (game.download !== undefined) known.showDownload(game, undefined);
  }
}
