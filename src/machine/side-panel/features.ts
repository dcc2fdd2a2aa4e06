import { build, list, sceneView } from '../../framework/views/view.ts';
import { arrangeTiles } from '../../framework/widgets/arrange-tiles.ts';
import { widgetList } from '../../framework/widgets/tile.ts';
import { type Content, type Widget, widgets } from '../../framework/widgets/widget.ts';
import { mapped } from '../../runtime/observable.ts';
import { ofTypes } from './configuration.ts';
import { inPanel, rememberSeen } from './widgets.ts';

const FeaturesWidgets = sceneView('MachineSidePanel/MachineNavigationPanel/sceneFeaturesWidgetsView@.object', {
  tiles: list('layoutHolder'),
});

/** The widgets of features, one below the other. */
export const featuresTab =
  (types: readonly string[]): Content =>
  async (host, into) => {
    const { tiles } = await build(host, FeaturesWidgets, into);
    const arrange = arrangeTiles(host, tiles);
    rememberSeen(host, types);
    const choose = (offered: readonly Widget[]) => ofTypes(offered, types);
    mapped(host.get(widgets), (offered) => choose(offered).length).watch(host, arrange);
    widgetList(host, tiles, choose, (widget) => inPanel(host, widget));
  };
