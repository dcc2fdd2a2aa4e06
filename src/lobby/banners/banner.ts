import { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { executeAction } from '../../framework/user-actions.ts';
import { build, button, holder, label, list, picture, rows, sceneView, sprite, states, type ViewOf } from '../../framework/view.ts';
import { countdown, timeText } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { after } from '../../runtime/signal.ts';
import { words } from '../../runtime/words.ts';
import { games } from '../catalogue/catalogue.ts';
import { hallItems } from '../hall/items.ts';
import { launch } from '../launch/launch.ts';
import { type Poster, posters } from '../server.ts';
import { showHeroes } from '../tiles/tile-pictures.ts';

const Banner = sceneView('Lobby/sceneBanner@.object', { posters: list('posters'), dots: holder('dots') });
const Dot = sceneView('Lobby/sceneBannerDot.object', { dot: states('dot', 'off', 'on') });
const PosterView = sceneView('Lobby/scenePoster.object', {
  all: button('posterBtn'),
  play: button('playBtn'),
  look: states('look', 'GAME', 'IMAGE'),
  title: label('titleTxt'),
  line: label('lineTxt'),
  game: sprite('game'),
  name: label('nameTxt'),
  image: picture('image'),
  timer: holder('timer'),
  left: label('timerTxt'),
});

/** Milliseconds that a poster stays, unless a finger moves it on. */
const turn = 7000;

/** Units: narrower screens need all their room for machines. */
const wide = 1120;

/**
 * What the house recommends now. It stands before the hall, or on smaller screens as the first thing in it. Without
 * posters there is no banner, and the machines take its room.
 */
export async function banner(host: Host, dock: SceneNode, room: SceneNode): Promise<void> {
  const { posters: all } = await host.ask(posters);
  if (all.length === 0) return;
  const { screen, resized } = host.get(Game);
  let [standing, isDocked] = [host.child(), false];
  const stand = async (): Promise<void> => {
    standing.end();
    standing = host.child();
    room.visible = isDocked = screen.width >= wide;
    if (isDocked) await showPosters(standing, dock, all);
    else host.get(hallItems).put(standing, { id: 'posters', kind: 'Banners', show: (me, line) => showPosters(me, line, all) });
  };
  host.on(resized, () => isDocked !== screen.width >= wide && stand());
  await stand();
}

async function showPosters(host: Host, into: SceneNode, all: readonly Poster[]): Promise<void> {
  const view = await build(host, Banner, into);
  const shown = rows(host, view.posters, PosterView, (row, poster: Poster, me) => {
    const game = host.get(games).getById(poster.machine);
    row.look.state = game ? 'GAME' : 'IMAGE';
    if (game) {
      showHeroes(me, row.game, game.gameId);
      row.name.text = game.name.toLocaleUpperCase();
      row.title.text = words(me, poster.title);
      row.line.text = words(me, poster.line);
    } else row.image.picture = poster.picture;
    row.play.visible = game !== undefined;
    const { endsAt } = poster;
    row.timer.visible = endsAt !== undefined;
    if (endsAt !== undefined) countdown(me, { to: () => endsAt, tick: (left) => (row.left.text = timeText(left)) });
  });
  shown.show(all);
  host.on(shown.tapped, ([, { id, machine, action, data }]) =>
    machine
      ? launch(host, { machineId: machine, launchSource: 'BANNER', additionalId: id })
      : executeAction(host, { id, action, actionData: data, source: 'LOBBY_BANNER' }),
  );
  if (all.length > 1) host.start((me) => turnOver(me, view, all.length));
}

/** One poster after the other, with a dot for each. */
async function turnOver(host: Host, { posters, dots }: ViewOf<typeof Banner>, count: number): Promise<void> {
  const marks = await Promise.all(Array.from({ length: count }, () => build(host, Dot, dots)));
  const now = () => Math.round((posters.scroll / (posters.end || 1)) * (count - 1));
  const mark = () => marks.forEach(({ dot }, i) => (dot.state = i === now() ? 'on' : 'off'));
  mark();
  host.on(posters.scrolled, mark);
  for (;;) {
    const [what] = await host.choice({ late: after(turn), moved: posters.scrolled });
    if (what === 'late') posters.reveal((now() + 1) % count);
  }
}
