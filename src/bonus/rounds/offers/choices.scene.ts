/*
 * Describes the screens of two rounds in which the player takes one of two offers: a sure amount
 * or one within a range. Helpers build the parts that both share, namely the offers, their signs,
 * the amount won and the closing page, and the scenes place them. Nothing here decides an outcome:
 * the scenes offer ids and named states, such as `chosen`, `left` and `open`, for other code to
 * play and fill. Texts for amounts therefore start empty or at 0. Most places are given up to
 * three times, with `narrow` and `upright` overriding the plain values for other screen shapes.
 */
import {
  button,
  type Child,
  container,
  forever,
  full,
  type Look,
  on,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import { cover, floating, halo } from '../../../framework/look/parts.ts';
import { shareBox } from '../../../framework/look/share-box.ts';
import { beams, moment } from '../../look/moment.ts';
import { covers, opening, soundState, world } from '../../look/parts.ts';
import { heading, promotion, stageRoom } from '../look.ts';

/**
 * `size` is taken out of `Look` and declared anew, because `offer` calculates with the width and
 * needs plain numbers. What remains of `Look` passes through to the button as its place.
 */
interface Offer extends Omit<Look, 'size'> {
  readonly id: string;
  /**
   * The width also sets the glow, at one and a half times: 250 gives a halo of 375.
   */
  readonly size: readonly [number, number];
  /**
   * Picture shown from the start, until the state `open` hides it.
   */
  readonly closed: string;
  /**
   * Picture that stays hidden until the state `open`, fitted into the same box as the closed one.
   */
  readonly open: string;
  /**
   * Colour of the halo behind the offer, faint at first and at full strength once the offer is
   * chosen.
   */
  readonly light: string;
}
/**
 * The button starts untouchable, so it must be enabled before a player can choose. `place` is
 * spread after that default but before `states`, so it may override the former and never the
 * latter. `chosen` brightens the glow, enlarges the offer and shakes it, ending at angle 0 so that
 * it stands straight again. `left` is for the offer not taken, which dims and shrinks. `open`
 * swaps the pictures, and no state here swaps them back. Both offers of a scene use the ids
 * `lure`, `shut` and `opened`, which therefore have meaning only within their own button.
 */
const offer = ({ id, size, closed, open, light, ...place }: Offer, ...children: Child[]): SourceNode =>
  button(
    id,
    {
      size,
      touchable: false,
      ...place,
      states: {
        chosen: [
          sound('button'),
          on('lure', to({ alpha: 1 }, 120)),
          to({ scale: 1.12 }, 160),
          to({ angle: -3 }, 60),
          to({ angle: 3 }, 80),
          to({ angle: 0 }, 60),
        ],
        left: to({ brightness: 0.45, scale: 0.9 }, 320),
        open: [sound('coins'), visible('shut', false), on('opened', to({ visible: true }), to({ scale: [0.7, 1] }, 380, 'spring'))],
      },
    },
    halo(size[0] * 1.5, light, { id: 'lure', alpha: 0.55 }),
    sprite(closed, { id: 'shut', size: full, stretch: 'fit', ...floating(7, 2400) }),
    sprite(open, { id: 'opened', size: full, stretch: 'fit', hidden: true }),
    children,
  );

/**
 * `item` ties the sign to its offer by number, `sign_0` to `item_0`, while `id` names the empty
 * text that receives the amount. `ground` chooses both the panel picture and the text style, which
 * is `label` on gold and `amount` on other grounds. `look` comes after the default size, so an
 * upright layout can set its own. `beside` stands in the caption's row, as the depth does in the
 * dive, and may be left out.
 */
const sign = (item: number, look: Look, id: string, caption: string, ground: string, beside?: SourceNode): SourceNode =>
  button(
    `sign_${item}`,
    { size: [400, 110], ...look },
    sprite(`ui/panel-${ground}`, { size: full }),
    row({ at: 'top', y: 10, size: ['own', 32], gap: 10, fit: 0.88 }, text(caption, 'label-small', { fontSize: 26 }), beside),
    text('', ground === 'gold' ? 'label' : 'amount', { id, y: 17, size: ['88%', 58], fontSize: 48 }),
  );

/**
 * Waits at alpha 0 and not hidden, so it keeps its place in the stage, and `acceptTouch: false`
 * keeps it from taking touches meant for what lies below. `look` is spread last: a size given
 * there replaces 520 by 140 and the text fills it, but `states` given there would drop `show`.
 */
const won = (look: Look = {}): SourceNode =>
  container(
    {
      id: 'won',
      alpha: 0,
      size: [520, 140],
      acceptTouch: false,
      states: { show: to({ alpha: 1, scale: [0.3, 1] }, 360, 'spring') },
      ...look,
    },
    halo(800, '#ffe46a', { alpha: 0.7 }),
    text('0', 'amount', { id: 'txt_won', size: full, fontSize: 120 }),
  );

/** Until the player goes on. */
const finish = (ground: string, tint: string, ...children: Child[]): SourceNode =>
  container(
    {
      id: 'end_popup',
      hidden: true,
      states: covers('page'),
    },
    cover(ground),
    beams(tint),
    container({ id: 'page', ...moment.page }, children, captionButton('btn_backToGame', 'bonus_continue', moment.button)),
  );

/**
 * Prefix of the scene and of its pictures; it has to equal the package name in the art and the
 * `assets` of the round's entry.
 */
const genie = 'RoundGenie';
const dive = 'RoundDive';

/**
 * Later children lie over earlier ones, so the sea comes before the stage and the closing page
 * last, above everything. In the dive, `depth_0` to `depth_3` raise the darkness to 0.3, 0.52,
 * 0.74 and 0.96; one more step of 0.22 would pass full opacity. An `upright` written after a
 * spread replaces the whole object, which is why `moment.title.upright` is spread again where just
 * its y changes. In the genie's closing page, `timer` has no size and serves only as a wait of 900
 * milliseconds, and the coins stay invisible until `anim` fades them in.
 */
export default [
  scene(
    `${genie}/scene@.object`,
    container(
      { id: 'game', states: opening('genie', 'item_0', 'item_1') },
      world(genie),
      promotion,
      container(
        stageRoom,
        heading('round_genie', {
          size: [620, 100],
          fontSize: 88,
          narrow: { y: 26, scale: 1.3 },
          upright: { y: 96, scale: 1.1 },
        }),
        container(
          {
            id: 'genie',
            x: -24,
            y: -16,
            size: [380, 380],
            scale: 1.25,
            narrow: { x: -30, y: -10, scale: 1.46 },
            upright: { y: -200, scale: 1.7, x: 0 },
          },
          halo(620, '#a86aff', { alpha: 0.7 }),
          sprite(`${genie}/genie`, { size: full, ...floating(14, 2800) }),
        ),
        offer({
          id: 'item_0',
          size: [250, 250],
          x: -410,
          y: 70,
          scale: 1.3,
          closed: `${genie}/purse`,
          open: `${genie}/purse-open`,
          light: '#ffd84a',
          narrow: { x: -400, y: 136, scale: 1.5 },
          upright: { x: -176, y: 304, scale: 1.36 },
        }),
        offer({
          id: 'item_1',
          size: [270, 250],
          x: 410,
          y: 72,
          scale: 1.3,
          closed: `${genie}/lamp`,
          open: `${genie}/lamp-open`,
          light: '#ff7ae0',
          narrow: { x: 412, y: 138, scale: 1.5 },
          upright: { x: 176, y: 310, scale: 1.3 },
        }),
        sign(
          0,
          {
            x: -410,
            y: 272,
            scale: 1.1,
            narrow: { x: -400, y: 372, scale: 1.16 },
            upright: { x: -176, y: 524, scale: 1, size: [336, 124] },
          },
          'txt_instant',
          'round_for_sure',
          'gold',
        ),
        sign(
          1,
          { x: 410, y: 272, scale: 1.1, narrow: { x: 400, y: 372, scale: 1.16 }, upright: { x: 176, y: 524, scale: 1, size: [336, 124] } },
          'txt_range',
          'round_between',
          'pink',
        ),
        won({ y: 272, size: [350, 130], narrow: { y: 372, size: [320, 130] }, upright: { y: 638, size: [640, 100] } }), // between the signs, or below them
      ),
      finish(
        '#160432',
        '#ff9ae0',
        container({ id: 'timer', size: [0, 0], states: { play: wait(900) } }),
        container(
          { id: 'RT_coins' },
          container({ id: 'render', alpha: 0, states: { anim: [to({ alpha: 1 }, 200), wait(400)] } }, coinShower(16)),
        ),
        container(moment.hero, sprite(`${genie}/genie`, { size: [320, 320], ...floating(10) })),
        text('bonus_well_played', 'shout', { ...moment.title, upright: { ...moment.title.upright, y: 80 } }),
        text('0', 'amount', { id: 'txt_total_win', ...moment.amount, y: 150, upright: { ...moment.amount.upright, y: 340 } }),
      ),
    ),
  ),
  scene(
    `${dive}/scene@.object`,
    container(
      { id: 'game', states: opening('item_0', 'item_1') },
      world(dive),
      promotion,
      soundState('sound_win', `${dive}/bubbles`),
      // The water lies below the beach; the deeper it is, the darker it gets.
      container(
        {
          id: 'sea',
          states: Object.fromEntries([0, 1, 2, 3].map((level) => [`depth_${level}`, on('dark', to({ alpha: 0.3 + level * 0.22 }))])),
        },
        sprite(`${dive}/water`, { at: 'bottom', size: ['100%', '58%'], upright: { size: ['200%', '58%'] } }), // its waves keep their shape
        sprite(`${dive}/depths`, { id: 'dark', at: 'bottom', size: ['100%', '50%'], alpha: 0.1 }),
      ),
      container(
        stageRoom,
        heading('round_dive', { at: 'top', size: [620, 90], upright: { y: 66, size: [680, 100] } }),
        sprite(`${dive}/beach`, { x: -390, y: 8, narrow: { x: -360, y: 20, scale: 1.35 }, upright: { x: -200, y: -84 } }),
        offer({
          id: 'item_0',
          size: [230, 200],
          x: -380,
          y: -110,
          closed: `${dive}/chest`,
          open: `${dive}/chest-open`,
          light: '#fff0a0',
          narrow: { x: -345, y: -143, scale: 1.4 },
          upright: { x: -200, y: -222, scale: 1.2 },
        }),
        sign(
          0,
          {
            x: -70,
            y: -110,
            scale: 0.94,
            narrow: { x: 70, y: -190, scale: 1.3 },
            upright: { x: 150, y: -250, scale: 1, size: [360, 110] },
          },
          'txt_instant',
          'round_on_beach',
          'gold',
        ),
        sprite(`${dive}/seabed`, {
          x: -430,
          y: 460,
          size: [900, 340],
          alpha: 0.6,
          narrow: { y: 500 },
          upright: { x: -240, y: 630, size: [700, 420] },
        }),
        sprite(`${dive}/coral`, { x: -450, y: 262, narrow: { x: -490, y: 290, scale: 1.3 }, upright: { x: -276, y: 398 } }),
        sprite(`${dive}/seabed`, {
          x: 320,
          y: 420,
          size: [960, 340],
          narrow: { x: 330, y: 490, size: [1200, 340] },
          upright: { x: 90, y: 580, size: [860, 420] },
        }),
        offer({
          id: 'item_1',
          size: [310, 270],
          x: 320,
          y: 170,
          closed: `${dive}/sunken`,
          open: `${dive}/sunken-open`,
          light: '#5affe0',
          narrow: { x: 330, y: 196, scale: 1.4 },
          upright: { x: 90, y: 268, scale: 1.25 },
        }),
        sign(
          1,
          { x: -40, y: 210, scale: 0.94, narrow: { x: -112, y: 240, scale: 1.3 }, upright: { x: 30, y: 548, scale: 1.25 } },
          'txt_range',
          'round_down_there',
          'teal',
          text('', 'label-small', { id: 'txt_depth', fontSize: 26 }),
        ),
        container(
          {
            x: 66,
            y: 20,
            size: [170, 170],
            narrow: { x: 50, y: 8, scale: 1.2 },
            upright: { x: -210, y: 70 },
            states: { swim: forever(to({ y: 44, angle: 5 }, 1700, 'linear'), to({ y: 0, angle: -5 }, 1700, 'linear')) },
            state: 'swim',
          },
          sprite(`${dive}/octopus`, { size: full }),
        ),
        won({ y: 40, upright: { y: -110, size: [640, 140] } }), // above the octopus
      ),
      finish(
        '#02182c',
        '#5affe0',
        coinShower(9),
        container(moment.hero, sprite(`${dive}/sunken-open`, { size: full, stretch: 'fit', ...floating(10) })),
        container(
          { id: 'total', y: 40, size: [700, 130], upright: { y: 110, scale: 1.75, size: [400, 130] } },
          text('0', 'amount', { id: 'txt_win', size: full, fontSize: 110 }),
        ),
        row(
          { y: 150, gap: 24, size: ['own', 70], upright: { y: 330, scale: 1.25 } },
          container(
            { id: 'bonus_level', size: [250, 70] },
            sprite('ui/panel-teal', { size: full }),
            text('round_depth', 'caption', { at: 'left', x: 16, size: [130, 30], fontSize: 22 }),
            text('', 'amount', { id: 'level_txt', at: 'right', x: -18, size: [70, 50], fontSize: 44 }),
          ),
          container(
            { id: 'tag', size: [320, 70] },
            sprite('ui/panel-gold', { size: full }),
            sprite('ui/coins-2', { at: 'left', x: 10, size: [60, 60] }),
            text('0', 'label', { id: 'txt_win', x: 26, size: [220, 50], fontSize: 38 }),
          ),
        ),
        shareBox(),
      ),
    ),
  ),
];
