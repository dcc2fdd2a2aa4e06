import { noto } from '../../../../assets/draw/noto.ts';
import { at } from '../../../../assets/draw/svg.ts';
import { art, symbolDrawing } from '../../../../assets/package.ts';

/** The cup between two sails. */
const cup = () => at(8, 98, 0.45, noto('sailboat')) + at(132, 98, 0.45, noto('sailboat')) + at(38, 10, 0.72, noto('trophy'));

const tags = [
  'arena',
  'arena_quizburst',
  'ended_arena',
  'ended_arena_quizburst',
  'winner_popup',
  'quizburst_winner_popup',
  'machine_widget',
  'widget_in_clan_lobby',
];

export default [
  art('ClansTournaments/Arena', { pictures: { cup: symbolDrawing(330, cup) } }),
  ...tags.map((tag) => art(`clans_tournaments_${tag}`, {})),
];
