import { build, label, sceneView } from '../../framework/view.ts';
import { words } from '../../runtime/words.ts';
import type { MachineType } from './catalogue.ts';
import type { HallItem } from '../hall/items.ts';
import type { LaunchSource } from '../launch/launch-stack.ts';

const Title = sceneView('Lobby/sceneRoomTitle.object', { title: label('titleTxt') });

const title = (id: MachineType, key: string): HallItem => ({
  id,
  kind: 'FeatureView',
  async show(host, into) {
    (await build(host, Title, into)).title.text = words(host, key);
  },
});

interface Room {
  readonly type: MachineType;
  readonly source: LaunchSource;
  /** Stands at its beginning. */
  readonly title?: HallItem;
}
/** The rooms follow each other in the hall. Those without machines aren't there. */
export const rooms: readonly Room[] = [
  { type: 'lobby', source: 'LOBBY' },
  { type: 'favorites', source: 'LOBBY_FAVORITES_ROOM', title: title('favorites', 'lobby_favorites') },
  { type: 'classic', source: 'LOBBY_CLASSICS_ROOM', title: title('classic', 'lobby_classics') },
  { type: 'glimclub', source: 'LOBBY_GLIMCLUB_ROOM', title: title('glimclub', 'lobby_club') },
];
