/*
 * Draws the pictures of reward items and exports them by item id. Small helpers build the
 * drawings, the table `looks` pairs each drawing with the ids that share it, and the export at the
 * end turns every pair into one entry per id. It then adds variants of a few items under ids with
 * a suffix. A new item that looks like an existing one needs only its name in that row.
 */
import { label } from '../../../assets/draw/letters.ts';
import { lottoBalls } from '../../../assets/draw/lotto-balls.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import { things } from '../../../assets/draw/ui/things.ts';
import { art, type Drawing, drawing, icon, symbolDrawing } from '../../../assets/package.ts';
import { SkuId } from '../../runtime/server/kinds.ts';

/**
 * Side of the square that the helpers draw on. Their positions and radii are fixed numbers chosen
 * within 128, so changing this alone would shift the pictures off their middle.
 */
const size = 128;
/**
 * The name is taken on trust by the `!`: the compiler doesn't report one that is absent from
 * `things`.
 */
const thing = (name: string) => drawing(size, size, things[name]!, { over: 12 });
/** A thing with a small second one on its corner. */
const marked = (main: () => string, mark: string) => drawing(size, size, () => main() + at(68, 66, 0.24, noto(mark)), { over: 12 });
/**
 * The X grows with the coin: radius 38 goes with 46, and 54 with 62. The coin is centred at 60, so
 * a radius of 54 reaches from 6 to 114, and one above 60 would cross the left and top edges.
 */
const multiplier = (radius: number) => drawing(size, size, () => coin(60, 60, radius) + label('X', 92, 96, radius + 8), { over: 12 });
/**
 * Gives a function that draws, where `icon` gives a finished drawing. `marked` needs the function,
 * as it adds its small mark to what that returns.
 */
const emoji = (name: string) => () => at(0, 0, 0.5, noto(name));
/**
 * A function as well, for the coins that `marked` tells apart by their corner mark. Its radius of
 * 52 is between the plain and the large multiplier.
 */
const gold = () => coin(60, 60, 52);

/** The items that look alike, by the names of their ids. Coins and gems have pictures that every screen has at hand. */
const looks: readonly (readonly [Drawing, ...(keyof typeof SkuId)[]])[] = [
  [icon('dollar-banknote'), 'GLIM_BUCKS'],
  [marked(things['wheel']!, 'glowing-star'), 'GOLDEN_SPIN'],
  [drawing(128, 128, lottoBalls), 'LOTTO_BONUS_DELUXE'],
  [icon('rocket'), 'BET_BOOSTER', 'BOARD_GAME_MOVE_BOOST'],
  [icon('bomb'), 'BLAST_PICKS_WITH_GAME_ACTIVATION'],
  [icon('collision'), 'BLAST_SUPER_BOOM_BOOSTER'],
  [icon('chart-increasing'), 'BOARD_GAME_MULTIPLIER', 'BOARD_REWARD_MULTIPLIER'],
  [icon('rock'), 'TUMBLEFOLD_TOKENS'],
  [icon('butterfly'), 'TUMBLEFOLD_BOOSTER'],
  [icon('cookie'), 'DIGGING_DOG_TOKENS'],
  [icon('firecracker'), 'BLAST_PICK_A_BOOM'],
  [icon('carrot'), 'MAP_CRAZE_TOKENS'],
  [icon('droplet'), 'MAP_CRAZE_ENERGY'],
  [icon('battery'), 'TIME_MACHINE_BATTERY'],
  [icon('high-voltage'), 'CITY_ENERGY_POINTS_PREMIUM'],
  [icon('sports-medal'), 'CLAN_DASH_BADGES'],
  [thing('shield'), 'CLAN_POINTS', 'BOARD_GAME_SHIELD', 'SNAKES_SHIELD'],
  [icon('tropical-drink'), 'COCKTAIL_BONUS'],
  [multiplier(46), 'COINS_MULTIPLIER'],
  [marked(gold, 'red-question-mark'), 'COINS_MULTIPLIER_RANGE'],
  [thing('chest'), 'CREATE_LOOTBOX'],
  [marked(things['chest']!, 'up-arrow'), 'UPGRADE_LOOTBOX'],
  [marked(things['chest']!, 'gem-stone'), 'GEMS_RANGE_CHEST'],
  [icon('admission-tickets'), 'DOORS_EXTRA_TICKETS', 'DOORS_TICKETS_WITH_GAME_ACTIVATION', 'MEGA_PASS'],
  [icon('joystick'), 'EXTERNAL_GAMES_IN_GAME', 'MFE_BONUS_GAME', 'MINI_GAME'],
  [icon('backhand-index-pointing-up'), 'EXTRA_PICKS'],
  [thing('wheel'), 'MGAP_COMPENSATION', 'MGAP_FREE', 'MGAP_PAID', 'MGAP_PAID_LEGACY', 'JACKPOT_AND_WHEEL', 'JACKPOT_AND_WHEEL_MULTIPLIER'],
  [marked(things['wheel']!, 'fire'), 'FIRE_MGAP_COMPENSATION', 'FIRE_MGAP_FREE', 'FIRE_MGAP_PAID', 'FIRE_MGAP_WITH_SEED_PAID'],
  [marked(things['wheel']!, 'gem-stone'), 'GEMS_MGAP_PAID', 'GEMS_MGAP_WITH_SEED_PAID'],
  [icon('rosette'), 'STAMP_IT', 'GEMS_STAMP_IT', 'STAMP_CARDS_FREE_STAMPS', 'STAMP_MULTI_HIT_BOOSTER'],
  [icon('love-letter'), 'GIFR_CARDMGAP', 'GIFT_CARDS_CAP'],
  [thing('cards'), 'GLIM_CARDS', 'CARD_PACK', 'CARD_PACKAGE'],
  [marked(things['cards']!, 'sparkles'), 'SHINY_CARD'],
  [icon('joker'), 'WILD_CARD'],
  [icon('crown'), 'GLIM_CLUB_POINTS'],
  [marked(gold, 'crossed-swords'), 'GLIM_VEVU_COINS'],
  [marked(gold, 'star'), 'STAR_COINS'],
  [marked(gold, 'puzzle-piece'), 'PUZZLE_COINS'],
  [marked(gold, 'anchor'), 'MASCOT_CRUISE_COINS'],
  [icon('bone'), 'PET_POINTS'],
  [icon('four-leaf-clover'), 'FEATURE_CHOICE_COINS'],
  [icon('balloon'), 'FUN_POINTS'],
  [icon('hammer'), 'HIT_GAME'],
  [icon('elevator'), 'ELEVATOR_GAME'],
  [icon('light-bulb'), 'HIDDEN_OBJECT_HINTS'],
  [icon('roller-skate'), 'ROLLER_WINS_GAME'],
  [symbolDrawing(size, () => noto('triangular-flag', 220)), 'TOWERS_TOKENS'], // blue, as on the meadow
  [icon('ram'), 'SMASH_AHEAD_GAME'],
  [icon('world-map'), 'JOURNEY'],
  [icon('slot-machine'), 'MACHINE_FEATURE_BONUS', 'MACHINE_FEATURE'],
  [icon('money-bag'), 'MEGA_BONANZA'],
  [thing('trophy'), 'MILESTONE_REWARD', 'MILESTONE_UPGRADE', 'PROGRESSIVE_JACKPOT'],
  [icon('crystal-ball'), 'PACHINKO', 'PACHINKO_INTERNAL_JACKPOT_BALLS'],
  [icon('game-die'), 'PIPVAULT', 'SIC_BO', 'PLAY_TOGETHER_TOKENS', 'BOARD_GAME_DICE', 'SNAKES_DICE'],
  [icon('glowing-star'), 'POINTS_BAR_PAID'],
  [icon('mirror-ball'), 'MEGA_POD'],
  [icon('ticket'), 'POINTS_MARKET_TOKEN'],
  [icon('party-popper'), 'PROMO'],
  [icon('compass'), 'QUEST_BOOSTER'],
  [marked(gold, 'rocket'), 'LEVEL_COINS_BOOSTER'],
  [icon('spiral-shell'), 'QUEST_MINI_GAME_PICK'],
  [icon('bullseye'), 'ROULETTE'],
  [thing('clock'), 'SHARP_DASHER_EXTEND_STAGE_TIME_SEC'],
  [thing('bag'), 'STARTER_KIT'],
  [icon('lollipop'), 'TASTY_WILD'],
];

/**
 * Each row is spread out over its names, so the rocket is entered once for BET_BOOSTER and once
 * for BOARD_GAME_MOVE_BOOST, as the same drawing. Keys are the values of SkuId, not the names in
 * the table. A name in two rows would raise no error: the later row would win. The variants follow
 * with their suffix as part of the key, and the separator matters, since `_v2` has an underscore
 * and the others a hyphen. For COINS_MULTIPLIER the radius goes from 38 for small over 46 without
 * a suffix to 54 for large.
 */
export default art('Rewards', {
  pictures: {
    ...Object.fromEntries(looks.flatMap(([look, ...names]) => names.map((name) => [SkuId[name], look]))),
    [`${SkuId.GLIM_BUCKS}_v2`]: marked(emoji('dollar-banknote'), 'sparkles'),
    [`${SkuId.MINI_GAME}-wild`]: marked(emoji('joker'), 'sparkles'),
    [`${SkuId.PACHINKO}-heat`]: marked(emoji('crystal-ball'), 'fire'),
    [`${SkuId.COINS_MULTIPLIER}-small`]: multiplier(38),
    [`${SkuId.COINS_MULTIPLIER}-large`]: multiplier(54),
  },
});
