import { int, list, must, type Of, oneOf, or, text } from '../../runtime/record.ts';
import { get, server } from '../../runtime/server.ts';

const WidgetCategory = {
  widgetCategoryType: must(oneOf('WIDGETS', 'TABS', 'PINNED_WIDGETS', 'MISSIONS')),
  /** The part of a machine's left panel that comes before all others. */
  forcedPanelType: or(text, 'NOTHING'),
  widgets: list({
    type: must(text),
    /** The lowest stands first. */
    priority: int,
    /** Of a tab: what its card shows. */
    availableSections: list({ sectionType: text }),
  }),
};
export type WidgetCategory = Of<typeof WidgetCategory>;

const WidgetsInfo = { categories: list(WidgetCategory) };
export type WidgetsInfo = Of<typeof WidgetsInfo>;

export const WidgetsServer = server('stage_data:widgets_server_path', {
  getWidgets: get('widgets', {}, WidgetsInfo, { isForm: true }),
  /** The same for the side panel of machines. */
  getSidePanelWidgets: get('widgets/v2', {}, WidgetsInfo, { isForm: true }),
});

/** A category with its widgets in the order of their priorities; an empty one where the server names none. */
export function categoryOf({ categories }: WidgetsInfo, type: WidgetCategory['widgetCategoryType']): WidgetCategory {
  const category = categories.find(({ widgetCategoryType }) => widgetCategoryType === type);
  return {
    widgetCategoryType: type,
    forcedPanelType: category?.forcedPanelType ?? 'NOTHING',
    widgets: category?.widgets.toSorted((a, b) => a.priority - b.priority) ?? [],
  };
}
