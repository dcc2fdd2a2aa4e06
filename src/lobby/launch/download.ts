import { Game } from '../../engine/game/game.ts';
import { GenericPopup } from '../../framework/popups/generic.ts';
import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import { Lobby } from '../api.ts';
import { games } from '../catalogue/catalogue.ts';
import type { GameModel, ProgressState } from '../catalogue/game-model.ts';

/** Milliseconds: most machines are there before a tile needs to say anything. */
const quiet = 150;

/** Brings what the machine shows. If that takes long, its tile tells how far it has got. False when the player has stopped it. */
export async function download(host: Host, game: GameModel): Promise<boolean> {
  const { content } = host.get(Game);
  const { updated } = host.get(games);
  const { packages } = game.facts;
  const enter = (state: ProgressState) => {
    game.progressState = state;
    updated.emit();
  };
  const began = performance.now();
  const hasCome = await host.run(async (me) => {
    game.download?.stop();
    const progress = (game.download = { part: 0, bytes: 0, stop: () => me.end() });
    me.own(() => {
      game.download = undefined;
      enter(progress.part < 1 && packages.length > 0 ? 'UNDEFINED' : 'DONE');
    });
    me.start(async (slow) => {
      await slow.delay(quiet);
      enter('PENDING');
      progress.bytes = await slow.wait(content.getAssetsSize(...packages));
      enter('PROGRESS');
    });
    let come = 0;
    const bring = async (id: string) => {
      (await content.open(id)).dispose(); // it stays in memory for a while, and the machine holds it from then on
      progress.part = ++come / packages.length;
      if (game.progressState === 'PROGRESS') updated.emit();
    };
    await me.wait(Promise.all(packages.map(bring)));
    return true;
  });
  if (hasCome) host.publish(Lobby.downloaded, { machine: game.gameId, ms: performance.now() - began });
  return hasCome ?? false;
}

/** Frees what only this machine needs. One that comes with the game stays, and the player is told. */
export async function deleteMachineResources(host: Host, game: GameModel): Promise<boolean> {
  if (game.isEmbedded) {
    const lines = [words(host, 'lobby_embedded', game.name)];
    await host.show(GenericPopup, { title: words(host, 'lobby_embedded_title'), lines, buttons: [words(host, 'popups_btnName_Ok')] });
    return false;
  }
  const known = host.get(games);
  const shared = new Set(known.all.flatMap((other) => (other === game ? [] : other.facts.packages)));
  const own = game.facts.packages.filter((id) => !shared.has(id));
  await host.wait(Promise.all(own.map((id) => host.get(Game).content.remove(id))));
  game.progressState = 'UNDEFINED';
  known.updated.emit();
  return true;
}
