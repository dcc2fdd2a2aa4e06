import { rows } from '../../framework/views/rows.ts';
import { build, holder, label, list, optional, sceneView, type ViewOf } from '../../framework/views/view.ts';
import { arrangeTiles } from '../../framework/widgets/arrange-tiles.ts';
import { keepInView, widgetAskForFocus, WidgetCell, widgetTile } from '../../framework/widgets/tile.ts';
import { type Content, isNamed, type Widget, widgets } from '../../framework/widgets/widget.ts';
import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import { activeMissions } from './active-missions.ts';
import { SidePanel } from './api.ts';
import { ofTypes } from './configuration.ts';
import { changeState } from './state.ts';
import { inPanel, rememberSeen } from './widgets.ts';

const folder = 'MachineSidePanel/MachineNavigationPanel';
const MissionsWidgets = sceneView(`${folder}/sceneMissionsWidgets@.object`, { tiles: list('layoutHolder') });
const parts = { content: optional(holder('widgetHolder')), text: optional(label('contentTxt')) };
const GroupTitle = sceneView(`${folder}/sceneMissionsWidgetTextBlockPart.object`, parts);
const GroupEnd = sceneView(`${folder}/sceneMissionsWidgetGroupSeparator.object`, parts);
const Mission = sceneView(WidgetCell.path, parts);

type Row = Widget | { readonly id: string; readonly groupTitle: string } | { readonly id: string; readonly isEnd: true };
const isMission = (row: Row): row is Widget => 'owner' in row;
const sceneOf = (row: Row) => (isMission(row) ? Mission : 'groupTitle' in row ? GroupTitle : GroupEnd);

/** A feature with several missions has them in a group below its name. */
function missionRows(missions: readonly Widget[]): Row[] {
  const types = [...new Set(missions.map(({ type }) => type))];
  return types.flatMap((type): Row[] => {
    const group = missions.filter((mission) => mission.type === type);
    if (group.length < 2) return group;
    return [{ id: `${type}_title`, groupTitle: group[0]!.title ?? '' }, ...group, { id: `${type}_end`, isEnd: true }];
  });
}

/** Other parts of the game know a mission by its id alone. */
export function followShowMission(host: Host, types: readonly string[]): void {
  host.on(SidePanel.showMission, ({ missionId }) => {
    changeState(host, { activePanelId: 'missions', activeFeatureId: undefined });
    const mission = ofTypes(host.get(widgets).value, types).find(({ id }) => id === missionId);
    if (mission) host.get(widgetAskForFocus).emit({ widget: mission, opensTab: true });
  });
}

export const missionsTab =
  (types: readonly string[]): Content =>
  async (host, into) => {
    const { tiles } = await build(host, MissionsWidgets, into);
    const arrange = arrangeTiles(host, tiles);
    rememberSeen(host, types);
    let all: readonly Row[] = [];
    const fill = (view: ViewOf<typeof Mission>, row: Row, me: Host) => {
      if (view.text && 'groupTitle' in row) view.text.text = row.groupTitle && words(me, row.groupTitle);
      if (!view.content || !isMission(row)) return;
      me.get(activeMissions).add(me, { missionId: row.id, missionType: row.type, node: view.content });
      return widgetTile(me, inPanel(host, row), view.content);
    };
    const shown = rows(host, tiles, sceneOf, fill, { keepsFilled: true });
    const revealFocused = keepInView(host, tiles, (wanted) => {
      const index = all.findIndex((row) => isMission(row) && isNamed(row, wanted));
      if (index >= 0) shown.reveal(index);
    });
    host.get(widgets).watch(host, (offered) => {
      all = missionRows(ofTypes(offered, types));
      arrange(all.length, all.every(isMission));
      shown.show(all);
      revealFocused();
    });
  };
