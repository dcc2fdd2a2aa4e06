import { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { purseParts, showPurse } from '../../framework/motion/coins.ts';
import { pulse } from '../../framework/motion/motion.ts';
import { wheelTickerSound } from '../../framework/motion/wheel.ts';
import { build, button, holder, label, picture, sceneView, states, type View } from '../../framework/views/view.ts';
import { dynamicAsset } from '../../runtime/assets/dynamic-assets.ts';
import { type Host, IFrames } from '../../runtime/host.ts';
import { wholePercent } from '../../runtime/numbers.ts';
import { par, play, wait } from '../../runtime/steps.ts';
import { words } from '../../runtime/words.ts';
import { saleParts } from '../../store/bonus-sale/api.ts';
import { showReward } from '../../store/rewards/api.ts';
import { Loyalty, rewardsCustomizer, tierSkins } from '../loyalty/api.ts';
import type { MegaBonusSpinResult } from './server.ts';
import type { MegaBonusModel, MegaBonusType, MegaBonusWedge } from './service.ts';
import { formatRewardAmount, formatRewardAmountShort, multiplierNames, type WedgeColor, WEDGES_COUNT } from './values.ts';

const SHOW_BLACK_WEDGE_ANIMATION_DELAY_MS = 1600;

export const screenParts = {
  ...saleParts,
  megaBonus: states('megaBonus', 'Empty', 'MegaBonus', 'GoldenRaundStatic', 'GoldenRaund'),
  glint: states('glint', 'Regular', 'Golden'),
  label: label('labelTxt'),
  ...purseParts,
  wheelButton: holder('wheelBtn'),
  disc: holder('disc'),
  stripes: holder('StripeBadgeCon'),
  pointer: holder('pointer'),
  winLight: states('winLight', 'Off', 'On'),
  central: states('centralBtn', 'SpinActive', 'SpinEmpty', 'SpinBlackWedge'),
  spin: button('spinBtn'),
  winUpTo: label('winUpToTxt'),
  blackPanel: holder('blackPanel'),
  blackWin: label('blackWinTxt'),
  badges: holder('introBadgesHolder'),
  skip: button('skipIntroBtn'),
  hint: states('hint', 'Show', 'Hide'),
  club: holder('clubIndication'),
  clubText: label('clubTxt'),
  result: states('resultPanel', 'Show', 'Hide'),
  wheelIcon: holder('wheelIcon'),
  wedgeWin: label('megaBonusTxt'),
  pxsWin: label('pxsTxt'),
  pxsTier: states('pxsTier', ...tierSkins),
  friendsWin: label('friendsBonusTxt'),
  friends: states('txtBtn', 'FriendsBonusText', 'MoreCoinsBtn'),
  total: label('resultTxt'),
  extraItem: holder('extraItem'),
  collect: button('collectBtn'),
  disclaimer: holder('disclaimerContainer'),
  banner: picture('goldenSpinBannerHolder', 'fit'),
};

const WedgeSector = sceneView('MegaBonus/sceneWedgeSector.object', {
  look: holder('sector'),
  dynamicBg: holder('dynamicBg'),
  dynamicPicture: picture('dynamicBgContainer'),
  black: states('blackWedge_Anim', 'HideAnim', 'ShowAnim'),
});
const WedgeValue = sceneView('MegaBonus/sceneWedgeValue.object', {
  colour: holder('valueCon'),
  value: label('valueTxt'),
  shortValue: label('shortValueTxt'),
  icon: holder('skuIcon'),
  stars: states('splashStars', 'Show'),
});
const WedgeStripe = sceneView('MegaBonus/sceneWedgeStripe.object', { light: states('lightStripe_Anim', 'HideAnim', 'ShowAnim') });
const MegaBonusFeatureIcon = sceneView('MegaBonus/FeatureWidget/sceneFeatureIcon.object', { icon: holder('container_icon') });
export const GoldenSpinFeatureIcon = sceneView('MegaBonus/GoldenSpinFeatureWidget/sceneFeatureIcon.object', {
  icon: holder('container_icon'),
});

/** "BLUE_SHINE" is the state "WedgeBlueShine". */
const stateOfColor = (color: WedgeColor): string =>
  `Wedge${color.toLowerCase().replace(/(?:^|_)(\w)/g, (_, letter: string) => letter.toUpperCase())}`;

/** What one wedge shows. */
type WedgeLook = Pick<MegaBonusWedge, 'id' | 'color' | 'amount' | 'extra'>;

interface Wedge {
  readonly sector: View<typeof WedgeSector.parts>;
  readonly value: View<typeof WedgeValue.parts>;
  readonly stripe: View<typeof WedgeStripe.parts>;
  shown?: WedgeLook;
  icon?: Host;
}

/** The wheel in its tent, on which the free bonus, the offer and the golden spin are played one after the other. */
export class WheelScreen {
  #wedges: readonly Wedge[] = [];
  #rotating: Promise<void> | undefined;
  #music: { dispose(): void } | undefined;

  private constructor(
    private readonly host: Host,
    readonly view: View<typeof screenParts>,
  ) {}

  static async make(host: Host, view: View<typeof screenParts>): Promise<WheelScreen> {
    const screen = new WheelScreen(host, view);
    const find = (name: string, i: number) => view.disc.find(`${name}${i}`)!;
    screen.#wedges = await Promise.all(
      Array.from({ length: WEDGES_COUNT }, async (_, i) => ({
        sector: await build(host, WedgeSector, find('Wedge_', i)),
        value: await build(host, WedgeValue, find('ValueWedge_', i)),
        stripe: await build(host, WedgeStripe, find('stripeLine_', i)),
      })),
    );
    await build(host, MegaBonusFeatureIcon, view.wheelIcon);
    showPurse(host, view);
    screen.#followDisc();
    view.spin.enabled = false;
    return screen;
  }

  /** Says which wheel it is: the free one, or the golden one. `isStatic`: without the change being seen. */
  setKind(kind: MegaBonusType, isStatic = false): void {
    const { view, host } = this;
    const isGolden = kind === 'GOLDEN_SPIN';
    view.result.state = 'Hide';
    view.winLight.state = 'Off';
    view.collect.visible = false;
    if (isGolden) this.#setGoldenSpinState(isStatic);
    else {
      view.megaBonus.state = 'MegaBonus';
      for (const state of ['Regular', 'WheelIgnitesStatic']) view.wheelButton.state = state;
      view.glint.state = 'Regular';
    }
    view.label.text = words(host, isGolden ? 'golden_title' : 'mega_title');
    this.#playMusic(isGolden ? 'MegaBonus/music-golden' : 'MegaBonus/music-regular');
  }

  #setGoldenSpinState(isStatic: boolean): void {
    const { view } = this;
    view.megaBonus.state = 'Empty';
    view.wheelButton.state = 'Golden';
    view.megaBonus.state = isStatic ? 'GoldenRaundStatic' : 'GoldenRaund';
    for (const state of ['WheelIgnitesStatic', 'WheelRefresh']) view.wheelButton.state = state;
    view.collect.state = 'Up';
    view.close.state = 'Empty';
    view.glint.state = 'Golden';
    view.wheelButton.state = 'Zv1';
  }

  get values(): readonly WedgeLook[] {
    return this.#wedges.flatMap(({ shown }) => shown ?? []);
  }

  setWheelWedges(looks: readonly WedgeLook[]): void {
    for (const look of looks) this.#setWedge(look);
    const best = Math.max(0, ...looks.map(({ amount }) => amount));
    const hasBlack = looks.some(({ color }) => color === 'BLACK');
    this.view.winUpTo.text = formatRewardAmountShort(best);
    this.view.blackPanel.visible = hasBlack;
    this.view.blackWin.text = formatRewardAmountShort(best);
  }

  /** Stars burst from every wedge, and the sum beside the wheel grows. */
  async showWedgesValueMultiplyingAnimation(): Promise<void> {
    this.host.get(Game).sounds.play('MegaBonus/grows');
    await this.host.animate(par(...this.#wedges.map(({ value }) => play(value.stars, 'Show')), pulse(this.view.winUpTo, 1.2)));
  }

  /** Pictures that the operators have put behind wedges of some colours. */
  async showDynamicBackgrounds(kind: MegaBonusType): Promise<void> {
    const asset = await this.host.ask(dynamicAsset(kind));
    for (const { sector, shown } of this.#wedges) {
      const address = (shown && asset?.media(shown.color)) ?? '';
      sector.dynamicBg.visible = address !== '' && (await sector.dynamicPicture.load(address));
    }
    this.view.banner.node.visible =
      kind === 'GOLDEN_SPIN' && asset?.media('banner') !== undefined && (await this.view.banner.load(asset.media('banner')!));
  }

  addClubIndication({ settings }: MegaBonusModel): void {
    const club = settings.baseMultipliers.find(({ name }) => name === multiplierNames.club);
    this.view.club.visible = club !== undefined;
    this.view.clubText.text = words(this.host, 'mega_club_more', wholePercent(club?.multiplier ?? 0));
  }

  /** Waits until the player sets the wheel going. It turns from then on. */
  async waitForSpin(): Promise<void> {
    const { view, host } = this;
    view.central.state = 'SpinActive';
    view.hint.state = 'Show';
    view.spin.enabled = true;
    await host.next(view.spin.tapped);
    view.spin.enabled = false;
    view.central.state = 'SpinEmpty';
    view.hint.state = 'Hide';
    view.wheelButton.state = 'Spins';
    view.disc.angle %= 360;
    this.#rotating = host.animate(play(view.wheelButton, 'wheel_rotate'), play(view.wheelButton, 'wheel_rotate_1'));
    this.#rotating.catch(() => {}); // told by `turnDuring`
  }

  /** Lets the wheel turn on while `work` lasts. */
  async turnDuring<R>(work: Promise<R>): Promise<R> {
    const { view, host } = this;
    const turning = host.child();
    turning.start(async (me) => {
      await me.wait(this.#rotating ?? Promise.resolve());
      for (;;) await me.animate(play(view.wheelButton, 'wheel_rotate_1'), wait(1));
    });
    try {
      const result = await host.wait(work);
      await this.#rotating;
      return result;
    } finally {
      turning.end();
    }
  }

  /** Counted from 0. The wheel comes to rest with the middle of that wedge under the pointer. */
  async stopAtSector(index: number): Promise<void> {
    const { view, host } = this;
    await host.animate(play(view.wheelButton, `wheel_stop_in_sector${index}`));
    view.wheelButton.state = 'WheelRefresh';
    view.winLight.state = 'On';
    await host.animate(wait(500));
  }

  /** Without an answer the wheel just runs down. */
  async stopAnywhere(): Promise<void> {
    await this.host.animate(play(this.view.wheelButton, 'wheel_stop_in_sector0'));
    this.view.wheelButton.state = 'WheelIgnitesStatic';
  }

  async showResult(result: MegaBonusSpinResult, kind: MegaBonusType): Promise<void> {
    const { view, host } = this;
    const look = this.#wedges[result.wedgeId - 1]?.shown;
    // Boosters may have ended since the wheel was spun; the wedge says what is paid.
    if (look) this.#setWedge({ ...look, amount: result.totalWinAmount });
    view.friends.state = result.friendsWinAmount > 0 ? 'FriendsBonusText' : 'MoreCoinsBtn';
    view.friendsWin.text = formatRewardAmount(result.friendsWinAmount);
    view.pxsWin.text = formatRewardAmount(result.pxsWinAmount);
    rewardsCustomizer.customize(host, view.pxsTier, await host.ask(Loyalty.socialStatus));
    view.wedgeWin.text = formatRewardAmount(result.wedgeWinAmount);
    view.total.text = formatRewardAmount(result.totalWinAmount);
    view.label.text = words(host, kind === 'GOLDEN_SPIN' ? 'golden_title' : 'mega_title');
    const [extra] = result.items;
    view.extraItem.visible = extra !== undefined;
    if (extra) await host.attempt(showReward(host, { icon: view.extraItem }, extra));
    await host.animate(play(view.result, 'Show'));
    view.collect.visible = view.collect.enabled = true;
    view.collect.state = 'Up';
  }

  get coinsAnimationContainer(): SceneNode {
    return this.view.total;
  }

  /** One more wedge pays the most from the next golden spin on. */
  async addAndShowNewBlackWedge(id: number): Promise<void> {
    const { view, host } = this;
    view.spin.enabled = false;
    view.result.state = 'Hide';
    const wedge = this.#wedges[id - 1];
    if (!wedge) return;
    view.winLight.state = 'Off';
    view.central.state = 'SpinEmpty';
    view.disc.angle %= 360;
    await host.animate(play(view.wheelButton, `wheel_stop_in_sector${id - 1}`));
    const best = Math.max(...this.values.map(({ amount }) => amount));
    for (const { stripe } of this.#wedges) stripe.light.state = 'ShowAnim';
    await host.animate(play(wedge.sector.black, 'ShowAnim'));
    this.#setWedge({ id, color: 'BLACK', amount: best });
    wedge.value.stars.state = 'Show';
    view.central.state = 'SpinBlackWedge';
    await host.animate(wait(SHOW_BLACK_WEDGE_ANIMATION_DELAY_MS));
  }

  #setWedge(look: WedgeLook): void {
    const wedge = this.#wedges[look.id - 1];
    if (!wedge) return;
    const { value, sector, shown } = wedge;
    sector.look.state = value.colour.state = stateOfColor(look.color);
    value.value.text = look.extra ? '' : (look.amount < 1e6 ? formatRewardAmount : formatRewardAmountShort)(look.amount);
    value.shortValue.text = look.extra ? formatRewardAmountShort(look.amount) : '';
    value.icon.visible = look.extra !== undefined;
    wedge.shown = look;
    if (look.extra === shown?.extra) return;
    wedge.icon?.end();
    const me = (wedge.icon = this.host.child());
    if (look.extra) me.start(() => this.#showExtra(me, value.icon, look));
  }

  /** Without its icon the wedge shows just its coins. */
  async #showExtra(me: Host, icon: SceneNode, look: WedgeLook): Promise<void> {
    try {
      await showReward(me, { icon }, look.extra!);
    } catch (error) {
      if (me.ended) return;
      me.report(error);
      this.#setWedge({ ...look, extra: undefined });
    }
  }

  #followDisc(): void {
    const { host, view } = this;
    const { sounds } = host.get(Game);
    const tick = wheelTickerSound(() => {
      sounds.play('MegaBonus/tick');
      view.pointer.angle = -16;
    }, WEDGES_COUNT);
    let before = view.disc.angle;
    host.on(host.get(IFrames), (ms) => {
      view.pointer.angle *= Math.exp(-Math.min(ms, 1000) / 70);
      if (view.disc.angle !== before) tick((before = view.disc.angle));
    });
  }

  #playMusic(name: string): void {
    this.#music?.dispose();
    this.#music = this.host.own(this.host.get(Game).sounds.music(name));
  }
}
