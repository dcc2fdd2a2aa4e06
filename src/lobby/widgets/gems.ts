import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { list, maybe, reader, text } from '../../runtime/record.ts';
import { GameSettingsServer } from '../../runtime/server/game-settings.ts';
import type { WidgetType } from '../../runtime/server/kinds.ts';
import { categoryOf, type WidgetsInfo } from './server.ts';

const log = logger('Widgets', Category.FEATURE);

const MachineWidgetSettings = reader({ widgetIds: maybe(list(text)) });
/** These don't count the coins that are bet. */
const defaultWidgetIds: readonly WidgetType[] = ['GLIMCARDS_STICKERS'];

async function getAllowedWidgetIdsForGemsMachines(host: Host): Promise<readonly string[]> {
  try {
    const { settings } = await host.ask(GameSettingsServer.read, { key: 'MACHINE_WIDGET' });
    return MachineWidgetSettings(settings ?? {}).widgetIds ?? defaultWidgetIds;
  } catch (error) {
    if (host.ended) throw error;
    log.error('Failed to get machine widget game settings', error);
    return defaultWidgetIds;
  }
}

/** A machine that is played with gems has only the widgets that the operators allow there; with none of them, nothing at all. */
export async function filterWidgetsForMachineCurrency(host: Host, info: WidgetsInfo, currency: string | undefined): Promise<WidgetsInfo> {
  if (currency !== 'GEMS') return info;
  const allowed = await getAllowedWidgetIdsForGemsMachines(host);
  const widgets = categoryOf(info, 'WIDGETS').widgets.filter(({ type }) => allowed.includes(type));
  if (widgets.length === 0) return { categories: [] };
  return { categories: info.categories.map((one) => (one.widgetCategoryType === 'WIDGETS' ? { ...one, widgets } : one)) };
}
