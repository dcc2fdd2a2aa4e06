import { rows } from '../../framework/views/rows.ts';
import { build, holder, label, list, optional, sceneView } from '../../framework/views/view.ts';
import { keepInView, widgetAskForFocus, WidgetCell, widgetTile } from '../../framework/widgets/tile.ts';
import { type Content, isNamed, missionOf, type Widget, widgets } from '../../framework/widgets/widget.ts';
import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import { activeMissions } from './active-missions.ts';
import { SidePanel } from './api.ts';
import { ofTypes } from './configuration.ts';
import { changeState } from './state.ts';
import { arrangeTiles, inPanel, rememberSeen } from './widgets.ts';

const folder = 'MachineSidePanel/MachineNavigationPanel';
const MissionsWidgets = sceneView(`${folder}/sceneMissionsWidgets@.object`, { tiles: list('layoutHolder') });
const parts = { content: optional(holder('widgetHolder')), text: optional(label('contentTxt')) };
const GroupTitle = sceneView(`${folder}/sceneMissionsWidgetTextBlockPart.object`, parts);
const GroupEnd = sceneView(`${folder}/sceneMissionsWidgetGroupSeparator.object`, parts);
const Mission = sceneView(WidgetCell.path, parts);

type Row = { readonly id: string; readonly type: string } & (
  | { readonly mission: Widget }
  | { readonly title: string }
  | { readonly isEnd: true }
);
const sceneOf = (row: Row) => ('mission' in row ? Mission : 'title' in row ? GroupTitle : GroupEnd);

/** A feature with several missions has them in a group below its name. */
function missionRows(missions: readonly Widget[]): Row[] {
  const types = [...new Set(missions.map(({ type }) => type))];
  return types.flatMap((type): Row[] => {
    const group = missions.filter((mission) => mission.type === type);
    const each = group.map((mission) => ({ id: missionOf(mission), type, mission }));
    if (group.length < 2) return each;
    return [{ id: `${type}_title`, type, title: group[0]!.title ?? '' }, ...each, { id: `${type}_end`, type, isEnd: true }];
  });
}

/** Other parts of the game know a mission by its id alone. */
export function followShowMission(host: Host, types: readonly string[]): void {
  host.on(SidePanel.showMission, ({ missionId }) => {
    changeState(host, { activePanelId: 'missions', activeFeatureId: undefined });
    const mission = ofTypes(host.get(widgets).value, types).find((one) => missionOf(one) === missionId);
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
    const shown = rows(host, tiles, sceneOf, (view, row: Row, me) => {
      if (view.text && 'title' in row) view.text.text = row.title && words(me, row.title);
      if (!view.content || !('mission' in row)) return;
      me.get(activeMissions).add(me, { missionId: row.id, missionType: row.type, node: view.content });
      return widgetTile(me, row.mission, view.content);
    });
    const revealFocused = keepInView(host, tiles, (wanted) => {
      const index = all.findIndex((row) => 'mission' in row && isNamed(row.mission, wanted));
      if (index >= 0) shown.reveal(index);
    });
    host.get(widgets).watch(host, (offered) => {
      all = missionRows(ofTypes(offered, types).map((widget) => inPanel(host, widget)));
      arrange(
        all.length,
        all.every((row) => 'mission' in row),
      );
      shown.show(all);
      revealFocused();
    });
  };
