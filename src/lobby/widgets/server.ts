import { byKey, int, list, must, type Of, oneOf, or, text } from '../../runtime/record.ts';
import { get, server } from '../../runtime/server.ts';

const WidgetCategory = {
  widgetCategoryType: must(oneOf('WIDGETS', 'TABS', 'PINNED_WIDGETS', 'MISSIONS')),
  /** The part of a machine's left panel that comes before all others. */
  forcedPanelType: or(text, 'NOTHING'),
  widgets: list({
    type: must(text),
    /** Of a tab: what its card shows. */
    clientInfoModel: { availableSections: list({ sectionType: text }) },
  }),
  /** By type. Widgets stand in the order of its keys, and those that it lacks after them. */
  widgetsPriorities: byKey(int),
};
export type WidgetCategory = Of<typeof WidgetCategory>;

const WidgetsInfo = { categories: list(WidgetCategory) };
export type WidgetsInfo = Of<typeof WidgetsInfo>;

export const WidgetsServer = server(
  'stage_data:widgets_server_path',
  {
    getWidgets: get('widgets', {}, WidgetsInfo, { isForm: true }),
    /** The same for the side panel of machines. */
    getSidePanelWidgets: get('widgets/v2', {}, WidgetsInfo, { isForm: true }),
  },
  'SIMPLE',
);

/** A category with its widgets in their order; an empty one where the server names none. */
export function categoryOf({ categories }: WidgetsInfo, type: WidgetCategory['widgetCategoryType']): WidgetCategory {
  const category = categories.find(({ widgetCategoryType }) => widgetCategoryType === type);
  if (!category) return { widgetCategoryType: type, forcedPanelType: 'NOTHING', widgets: [], widgetsPriorities: {} };
  const order = Object.keys(category.widgetsPriorities);
  const placeOf = ({ type }: { type: string }) => (order.includes(type) ? order.indexOf(type) : order.length);
  return { ...category, widgets: category.widgets.toSorted((a, b) => placeOf(a) - placeOf(b)) };
}
