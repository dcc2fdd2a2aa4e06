import { Game } from '../../src/engine/game/game.ts';
import type { SceneNode } from '../../src/engine/nodes/node.ts';
import { IObservableViewContext } from '../../src/framework/feature.ts';
import { Veil } from '../../src/framework/popups/veil.ts';
import { widgets } from '../../src/framework/widgets/widget.ts';
import { IGameSession } from '../../src/net/session.ts';
import type { Host } from '../../src/runtime/host.ts';
import { steer } from '../server/control.ts';
import { Hand } from './workbench/hand.ts';
import { playAsOwnGuest, playerOf, startGame } from './workbench/start.ts';

/** What a tool that plays day after day sees of the game. */
export interface Sight {
  readonly room: 'LOBBY' | 'GAME' | undefined;
  /** Something stands before the room: popups, by the ids of their nodes, or none where a tutorial has the screen. */
  readonly covers: readonly string[] | undefined;
  readonly texts: readonly string[];
  readonly widgets: readonly string[];
}
declare global {
  var sight: () => Sight;
  var faultsInSight: () => string[];
}

/** Of a popup, the first names in it. */
function nameOf(popup: SceneNode | undefined): string {
  const ids: string[] = [];
  for (let level = popup ? [popup] : []; level.length > 0 && ids.length < 3; level = level.flatMap(({ children }) => [...children]))
    ids.push(...level.flatMap(({ id }) => id || []));
  return ids.slice(0, 3).join('/');
}

function watch(session: Host): void {
  const [hand, game, screen] = [new Hand(session), session.get(Game), session.get(IObservableViewContext)];
  globalThis.sight = () => ({
    room: screen.viewContextApplicationState,
    covers: screen.viewContext?.isLocked
      ? game.screen.all(Veil).map((veil) => nameOf(veil.parent?.children[veil.parent.children.indexOf(veil) + 1]))
      : undefined,
    texts: hand.texts().filter((text) => text.trim()),
    widgets: session.get(widgets).value.map(({ type, state: { value } }) => `${type} ${JSON.stringify(value)}`),
  });
  globalThis.faultsInSight = () => [
    ...hand.texts().flatMap((text) => (/^[a-z]+(_\w+)+$/i.test(text) ? `The player reads the key "${text}".` : [])),
    ...hand.emptyPictures().map((path) => `The picture ${path} is on the screen, but shows nothing.`),
    ...hand.crampedTexts(),
  ];
}

/** A new player for each tab, from the first minute: `/?screen=player`. `&level=60` has played for some weeks, `&language=de` reads German. */
const level = Number(new URLSearchParams(location.search).get('level') ?? 1);
playAsOwnGuest();
await startGame(async (session) => {
  watch(session);
  if (level > 1 && session.get(IGameSession).isNew) await steer('').set(playerOf(session), { level, coins: 50_000_000 });
});
