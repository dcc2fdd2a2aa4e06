import { type Flag, segments } from '../../runtime/server/flags.ts';
import type { WidgetType } from '../../runtime/server/kinds.ts';
import { isRunning, timingOf } from '../../stand-in/flags.ts';
import { operators } from '../../stand-in/operators.ts';
import type { Player } from '../../stand-in/player.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { seasonAt } from '../../stand-in/time.ts';
import { type WidgetCategory, type WidgetsInfo, WidgetsServer } from './server.ts';

/** Where each type stands: in the order in which players see what is no event, or ends together. A type shows only while its feature offers it. */
const places: Record<Exclude<WidgetType, 'NONE'>, 'WIDGETS' | 'TABS'> = {
  ACE_MACHINE: 'WIDGETS',
  CLANS: 'TABS',
  CLUB_V2: 'TABS',
  GLIM_CARDS: 'TABS',
  SLOT_SNAKES: 'WIDGETS',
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
  DASHES: 'WIDGETS', // which are back tomorrow, unlike an event on its last day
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

/** Those of events, by the flags of their rows in the calendar. */
const events: Readonly<Record<string, readonly Flag[]>> = {
  BLAST_SEASONAL: ['BlastSeasonal'],
  SNAKES: ['SnakesV2', segments.SNAKES_AND_LADDERS],
  TUMBLEFOLD: ['Tumblefold'],
  DIGGING_DOG: ['DiggingDog'],
  TOWERS: ['Towers'],
  SMASH_AHEAD: ['SmashAhead'],
  LAVA_QUEST: ['Lava'],
  PRIZE_CRAZE: ['prizeCraze'],
  PLAY_TOGETHER: ['PlayTogether'],
  HIDDEN_OBJECT: [segments.HIDDEN_OBJECT],
  MES: ['Mes'],
  DOORS_GAME: [segments.DOORS_GAME],
  GLIM_HEROES: ['glimHeroes'],
  DASHES: ['dashes'],
};
const endOf = (player: Player, type: string): number =>
  Math.min(Infinity, ...(events[type] ?? []).flatMap((flag) => (isRunning(player, flag) ? seasonAt(timingOf(flag)(player)).endsAt : [])));

/** What matters now comes first: of the events that run the one that ends next, and then what is always there. */
function infoWith(
  player: Player,
  categories: readonly WidgetCategory['widgetCategoryType'][],
  placeOf: (type: string, place: string) => string,
): WidgetsInfo {
  const all = Object.entries(places)
    .map(([type, place]) => ({ type, place, end: endOf(player, type) }))
    .sort((one, other) => (one.end === other.end ? 0 : one.end - other.end));
  return {
    categories: categories.map((widgetCategoryType) => {
      const here = all.filter(({ type, place }) => placeOf(type, place) === widgetCategoryType);
      return {
        widgetCategoryType,
        forcedPanelType: 'NOTHING',
        widgets: here.map(({ type, place }) => ({ type, clientInfoModel: { availableSections: place === 'TABS' ? sections : [] } })),
        widgetsPriorities: Object.fromEntries(here.map(({ type }, priority) => [type, priority])),
      };
    }),
  };
}

operators({ settings: { MACHINE_WIDGET: { widgetIds: ['GLIMCARDS_STICKERS'] } } });

export const widgetsStandIn = standIn(WidgetsServer, {
  getWidgets: (player) => infoWith(player, ['WIDGETS', 'TABS'], (_, place) => place),
  getSidePanelWidgets: (player) =>
    infoWith(player, ['WIDGETS', 'MISSIONS'], (type, place) =>
      missions.has(type) ? 'MISSIONS' : widgetsInPanel.has(type) ? 'WIDGETS' : place,
    ),
});
