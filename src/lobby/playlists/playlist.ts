import { curves } from '../../engine/actions/easing.ts';
import { Placement } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { colorOf } from '../../engine/nodes/values.ts';
import { showTimer, timerParts } from '../../framework/views/kit-views.ts';
import { build, button, holder, label, picture, sceneView, states } from '../../framework/views/view.ts';
import type { DynamicAsset } from '../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../runtime/host.ts';
import { IGlimmerbayAnalytics } from '../../runtime/server.ts';
import { tween } from '../../runtime/steps.ts';
import { once } from '../../runtime/turns.ts';
import type { GameModel } from '../catalogue/game-model.ts';
import { machineGrid, MachinePlaylists } from '../hall/api.ts';
import { launchFromTile } from '../launch/launch.ts';
import type { Playlist } from './server.ts';

export const mostMachines = 8;

export interface PlaylistModel {
  readonly guid: string;
  readonly position: number;
  readonly playlist: Playlist;
  readonly machines: readonly GameModel[];
  readonly art: DynamicAsset;
  expanded: boolean;
}

const PlaylistView = sceneView('Lobby/sceneArenaPlaylist@.object', {
  ...timerParts,
  root: states('playlist', 'default', 'intro', 'outro'),
  cover: button('coverBtn'),
  background: picture('coverBackground'),
  content: picture('coverContent', 'fit'),
  name: label('playlistNameTxt'),
  description: label('descriptionTxt'),
  arrow: holder('arrowBtn'),
  machines: holder('machineIcons'),
});
const NumberLabel = sceneView('Lobby/scenePlaylistNumber.object', { number: label('numberTxt') });

/** Units of the cover and of each line of tiles beside it; upright they lie below it. */
const [lying, upright] = [
  { cover: 212, line: 166, lanes: 2 },
  { cover: 160, line: 226, lanes: 4 },
];
const toggleMs = 380;

/** A cover that opens to show its machines. With only one, it stands for that machine. */
export async function showPlaylist(host: Host, into: SceneNode, model: PlaylistModel): Promise<void> {
  const { guid, position, playlist, machines, art } = model;
  const view = await build(host, PlaylistView, into);
  const { translate } = into.game.content;
  view.name.text = translate(art.text('playlistName') ?? '');
  view.description.text = translate(art.text('playlistDescription') ?? '');
  const colour = art.text('playlistTextColor') ?? '';
  if (/^#[\da-f]{6}$/i.test(colour)) view.name.color = view.description.color = colorOf(colour);
  view.background.picture = art.media('coverBackground') ?? '';
  view.content.picture = art.media('coverContent') ?? '';
  view.arrow.visible = machines.length > 1;
  view.timer.visible = playlist.clientInfo.shouldDisplayExpiration && playlist.expirationTsMillis > 0;
  if (view.timer.visible) showTimer(host, view, playlist.expirationTsMillis);

  const analytics = host.get(IGlimmerbayAnalytics);
  const tellClick = (action: 'expand' | 'collapse' | 'launch', machine?: GameModel) =>
    analytics.logEvent('MACHINE_PLAYLISTS_BANNER_CLICK_ACTION', {
      banner_id: playlist.id,
      playlist_id: playlist.id,
      guid,
      action,
      position: String(position),
      machine_id: String(machine?.gameId ?? ''),
    });
  const from = { launchSource: 'MACHINE_PLAYLIST', additionalId: playlist.id } as const;

  const makeTiles = async (me: Host) => {
    for (const [i, tile] of (await machineGrid(me, view.machines, machines, from)).entries()) {
      me.on(tile.tapped, (machine) => tellClick('launch', machine));
      if (playlist.clientInfo.displayNumbers) (await build(me, NumberLabel, tile.node)).number.text = String(i + 1);
    }
  };
  const tiles = once(async () => {
    const me = host.child();
    await makeTiles(me).catch((error: unknown) => {
      me.end(); // some may be there already
      throw error;
    });
  });
  const unfold = unfolding(view.root, machines.length);
  if (model.expanded) {
    await tiles();
    unfold(1);
  }
  view.root.state = model.expanded ? 'intro' : 'default';
  analytics.logEvent('MACHINE_PLAYLISTS_BANNER_IMPRESSION_SUCCESS', { guid, playlist_id: playlist.id });

  host.on(view.cover.tapped, async () => {
    if (machines.length === 1) {
      tellClick('launch', machines[0]);
      return launchFromTile(host, { ...from, machineId: machines[0]!.gameId });
    }
    await tiles();
    const expands = (model.expanded = !model.expanded);
    tellClick(expands ? 'expand' : 'collapse');
    view.root.state = expands ? 'intro' : 'outro';
    await host.run((me) => {
      me.publish(MachinePlaylists.animationPlay, { isPlaying: true });
      me.own(() => me.publish(MachinePlaylists.animationPlay, { isPlaying: false }));
      return me.animate(tween(toggleMs, (part) => unfold(expands ? part : 1 - part), curves.out));
    });
    if (expands) host.publish(MachinePlaylists.stick, { id: `playlist ${playlist.id}` });
  });
}

/** Sets how far the item is open, from 0 to 1. The table moves its other lines along. */
function unfolding(root: SceneNode, count: number): (part: number) => void {
  const { wide, upright: standing } = (root.layout as Placement).places;
  return (part) => {
    const length = ({ cover, line, lanes }: typeof lying) => ({
      share: 0,
      units: Math.round(cover + part * (line * Math.ceil(count / lanes) + 8)),
    });
    const across = { ...wide, size: [length(lying), wide.size[1]] } as const;
    root.layout = new Placement({ wide: across, narrow: across, upright: { ...standing, size: [standing.size[0], length(upright)] } });
    root.layout.contentResized(root);
  };
}
