import { event, topic } from '../../runtime/bus.ts';
import { clock } from '../../runtime/clock.ts';
import { minutes } from '../../runtime/durations.ts';
import { live } from '../../runtime/live.ts';
import { WidgetsServer } from './server.ts';

export { filterWidgetsForMachineCurrency } from './gems.ts';
export { categoryOf, type WidgetCategory, type WidgetsInfo, WidgetsServer } from './server.ts';

/** Which widgets and tabs the player has, and in which order. */
export const widgetsInfo = live(WidgetsServer.getWidgets, { freshUntil: () => clock.now() + minutes(5) });

export const Widgets = topic('WIDGETS', {
  /** The panel has opened. A feature that declares its `widget` need not listen. */
  contentRequested: event<{ widgetTypes: readonly string[]; contentMode: 'DEFAULT'; machineId: number }>('GET_WIDGET_CONTENT'),
  /** The panel has closed with its machine. */
  contentReleased: event('WIDGET_CONTENT_RELEASED'),
  /** A widget that unfolds takes touches this far from the panel's outer edge. */
  changeTouchableWidth: event<{ width: number }>('CHANGE_WIDGET_TOUCHABLE_AREA_WIDTH'),
  setDefaultTouchableWidth: event('SET_DEFAULT_WIDGET_TOUCHABLE_AREA_WIDTH'),
});
