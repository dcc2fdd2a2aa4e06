/** What leads from one room to another. */

import { Game } from '../../engine/game/game.ts';
import { rows } from '../../framework/views/rows.ts';
import { build, button, holder, label, sceneView, sprite, states } from '../../framework/views/view.ts';
import { words } from '../../runtime/words.ts';
import { games } from '../catalogue/catalogue.ts';
import { type ArenaRoom, hasRoom, rooms } from '../catalogue/rooms.ts';
import type { HallItem } from './items.ts';
import { openRoom } from './room-requests.ts';

const sign = { look: states('roomLook', 'FAVORITES', 'CLASSIC', 'GLIMCLUB'), picture: sprite('roomIcon'), title: label('titleTxt') };
const Title = sceneView('Lobby/sceneRoomTitle.object', { ...sign, back: button('allGamesBtn') });
const Door = sceneView('Lobby/sceneRoomDoor.object', { ...sign, open: button('doorBtn') });
const Doors = sceneView('Lobby/sceneRoomDoors.object', { doors: holder('doors') });
const Separator = sceneView('Lobby/scenePageSeparator.object', { newLabel: holder('newLabel') });

export type SideRoom = Exclude<ArenaRoom, 'DEFAULT'>;
export const sideRooms: readonly SideRoom[] = ['FAVORITES', 'CLASSIC', 'GLIMCLUB'];

export const doors: HallItem = {
  id: 'doors',
  kind: 'FeatureView',
  async show(host, into) {
    const view = await build(host, Doors, into);
    const shown = rows(host, view.doors, Door, (door, { id }: { id: SideRoom }) => {
      door.look.state = id;
      door.picture.shown = host.get(Game).content.picture(rooms[id].picture);
      door.title.text = words(host, rooms[id].title);
    });
    const show = () => shown.show(sideRooms.filter((room) => hasRoom(host, room)).map((id) => ({ id })));
    host.on(host.get(games).changed, show);
    host.on(shown.tapped, ([, { id }]) => openRoom(host, id));
    show();
  },
};

const titleOf = (room: SideRoom): HallItem => ({
  id: room,
  kind: 'FeatureView',
  async show(host, into) {
    const view = await build(host, Title, into);
    view.look.state = room;
    view.picture.shown = host.get(Game).content.picture(rooms[room].picture);
    view.title.text = words(host, rooms[room].title);
    host.on(view.back.tapped, () => openRoom(host, 'DEFAULT'));
  },
});
export const titles = { FAVORITES: titleOf('FAVORITES'), CLASSIC: titleOf('CLASSIC'), GLIMCLUB: titleOf('GLIMCLUB') };

const separator = (hasNewLabel: boolean): HallItem => ({
  id: 'separator',
  kind: 'FeatureView',
  show: async (host, into) => ((await build(host, Separator, into)).newLabel.visible = hasNewLabel),
});
export const separators = { plain: separator(false), withNewLabel: separator(true) };
