import type { WidgetType } from '../../runtime/server/kinds.ts';
import { operators } from '../../stand-in/operators.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { type WidgetCategory, type WidgetsInfo, WidgetsServer } from './server.ts';

/** Where each type stands, in the order in which players see them. A type shows only while its feature offers it. */
const places: Record<Exclude<WidgetType, 'NONE'>, 'WIDGETS' | 'TABS'> = {
  ACE_MACHINE: 'WIDGETS',
  CLANS: 'TABS',
  CLUB_V2: 'TABS',
  GLIM_CARDS: 'TABS',
  SLOT_SNAKES: 'WIDGETS',
  DASHES: 'WIDGETS',
  HALL_OF_FAME: 'TABS',
  MONETIZATION: 'TABS',
  GUEST_MODE_REMINDER: 'WIDGETS',
  WATERMARKS_BAR: 'WIDGETS',
  BET_BOOSTER: 'WIDGETS',
  BET_INDEX: 'WIDGETS',
  QUEST_V3: 'WIDGETS',
  LEVEL_MAP: 'WIDGETS',
  MES: 'WIDGETS',
  PRIZE_CRAZE: 'WIDGETS',
  BLAST_SEASONAL: 'WIDGETS',
  SNAKES: 'WIDGETS',
  TUMBLEFOLD: 'WIDGETS',
  TOWERS: 'WIDGETS',
  DIGGING_DOG: 'WIDGETS',
  SMASH_AHEAD: 'WIDGETS',
  ROLLER_WINS: 'WIDGETS',
  GLIM_CITY: 'WIDGETS',
  DOORS_GAME: 'WIDGETS',
  LAVA_QUEST: 'WIDGETS',
  HIDDEN_OBJECT: 'WIDGETS',
  SCAPES: 'WIDGETS',
  PLAY_TOGETHER: 'WIDGETS',
  GLIM_HEROES: 'WIDGETS',
  VEVU_V2: 'WIDGETS',
  GLIMCARDS_STICKERS: 'WIDGETS',
  SHINYTV_MINIGAME: 'WIDGETS',
  SHINY_CELEBRATIONS_MINIGAME: 'WIDGETS',
  SHINY_GLIMCITY_MINIGAME: 'WIDGETS',
  SHINY_GLIM_SHOW_CASTLE_MINIGAME: 'WIDGETS',
};
/** These have a tab in the lobby, and a widget in the side panel of machines. */
const widgetsInPanel = new Set(['HALL_OF_FAME']);
/** In the side panel of machines, these stand among the missions. */
const missions = new Set(['QUEST_V3', 'MES', 'PRIZE_CRAZE', 'LAVA_QUEST', 'BET_INDEX']);
const sections = ['MAIN', 'OPTIONAL', 'PROMO'].map((sectionType) => ({ sectionType }));

const infoWith = (
  categories: readonly WidgetCategory['widgetCategoryType'][],
  placeOf: (type: string, place: string) => string,
): WidgetsInfo => ({
  categories: categories.map((widgetCategoryType) => {
    const here = Object.entries(places).filter(([type, place]) => placeOf(type, place) === widgetCategoryType);
    return {
      widgetCategoryType,
      forcedPanelType: 'NOTHING',
      widgets: here.map(([type, place]) => ({ type, clientInfoModel: { availableSections: place === 'TABS' ? sections : [] } })),
      widgetsPriorities: Object.fromEntries(here.map(([type], priority) => [type, priority])),
    };
  }),
});

operators({ settings: { MACHINE_WIDGET: { widgetIds: ['GLIMCARDS_STICKERS'] } } });

export const widgetsStandIn = standIn(WidgetsServer, {
  getWidgets: () => infoWith(['WIDGETS', 'TABS'], (_, place) => place),
  getSidePanelWidgets: () =>
    infoWith(['WIDGETS', 'MISSIONS'], (type, place) => (missions.has(type) ? 'MISSIONS' : widgetsInPanel.has(type) ? 'WIDGETS' : place)),
});
