import { showTimeLeft } from '../../framework/views/kit-views.ts';
import { button, counted, holder, label, picture, sceneView, states, type ViewOf } from '../../framework/views/view.ts';
import { roughTimeWithSeconds } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { play } from '../../runtime/steps.ts';
import { latest } from '../../runtime/turns.ts';
import { log, piggyBank } from './bank.ts';
import { fillsUpFasterPromo, getPiggyById, hasBundlePriceCutCoupon, hasCoupon, isActive, moreRewardPromo, type Piggy } from './model.ts';
import { PiggyConfig } from './settings.ts';

export const Icon = sceneView('Piggy/StatusBar/Indication/sceneIndication.object', {
  open: counted(button('piggyBtn')),
  first: picture('firstIconHolder', 'fit'),
  second: picture('secondIconHolder', 'fit'),
  icons: states('icons', 'first', 'second', 'firstToSecond', 'secondToFirst'),
  badge: states('iconBadge', 'none', 'extraReward', 'coupon'),
  deposit: states('deposit', 'rest', 'drop'),
  ribbonHolder: holder('ribbonHolder'),
});
export type IconView = ViewOf<typeof Icon>;

export const Ribbon = sceneView('Piggy/StatusBar/Indication/sceneRibbonContent.object', {
  ribbon: states('iconRibbon', 'None', 'MaxOut', 'ExpireTime', 'FillsUpFaster'),
  timeLeft: label('ribbonTimeTxt'),
});
type RibbonState = ViewOf<typeof Ribbon>['ribbon']['state'];

function ribbonStatesOf(piggy: Piggy): RibbonState[] {
  const all = [
    piggy.capReached && 'MaxOut',
    piggy.endsAt < Infinity && 'ExpireTime',
    fillsUpFasterPromo(piggy) && 'FillsUpFaster',
  ] as const;
  const applying = all.filter((state) => typeof state === 'string');
  return applying.length > 0 ? applying : ['None'];
}

/**
 * Shows each active piggy with each of its ribbons in turn:
 *
 *   piggy 1: ribbon 1 ─▶ ribbon 2 ──rotate──▶ piggy 2: ribbon 1 ──list read anew, rotate──▶ piggy 1 …
 */
export class IconRotation {
  #piggyIds: readonly string[] = [];
  #current: string | undefined;
  #ribbon = 0;
  #visible: 'first' | 'second' = 'first';
  #isRunning = false;
  #ticking: Host | undefined;

  /** Goes to this piggy, and on from there. A rotation under way is given up. */
  readonly switchToPiggyIcon: (piggyId: string | undefined) => void;

  constructor(
    private readonly host: Host,
    private readonly icon: IconView,
    private readonly ribbon: ViewOf<typeof Ribbon>,
  ) {
    const run = latest(host, (me, piggyId: string | undefined) => this.#run(me, piggyId));
    this.switchToPiggyIcon = (piggyId) => host.start(() => run(piggyId));
    host.get(piggyBank).watch(host, () => {
      const isStillThere = this.#piggy !== undefined && isActive(this.#piggy);
      if (isStillThere && this.#isRunning) this.#showRibbonAndBadges();
      else this.switchToPiggyIcon(isStillThere ? this.#current : undefined);
    });
  }

  get #piggy(): Piggy | undefined {
    return getPiggyById(this.host.get(piggyBank).value, this.#current);
  }

  get #ribbonStates(): RibbonState[] {
    if (this.#piggy) return ribbonStatesOf(this.#piggy);
    log.error(
      `Not found current piggy model. CurrentPiggyIndex=${this.#piggyIds.indexOf(this.#current!)}. Piggies has ${this.#piggyIds.length} items.`,
    );
    return ['None'];
  }

  async #run(host: Host, first: string | undefined): Promise<void> {
    const { piggyNextIconStartTimeMs, piggyIconNextRibonStartTimeMs } = host.get(PiggyConfig);
    this.#readPiggies();
    this.#isRunning = true;
    for (let goesOn = await this.#switchTo(host, first ?? this.#piggyIds[0]); goesOn;) {
      await host.delay(this.#ribbonStates.length > 1 ? piggyIconNextRibonStartTimeMs : piggyNextIconStartTimeMs);
      this.#ribbon = (this.#ribbon + 1) % this.#ribbonStates.length;
      goesOn = this.#ribbon === 0 && this.#piggyIds.length > 1 ? await this.#switchTo(host, this.#nextPiggy()) : this.#nextRibbon();
    }
    this.#isRunning = false;
  }

  #readPiggies(): void {
    const { piggies } = this.host.get(piggyBank).value;
    this.#piggyIds = piggies.filter(isActive).map(({ id }) => id);
  }

  #nextPiggy(): string | undefined {
    const next = getPiggyById(this.host.get(piggyBank).value, this.#piggyIds[this.#piggyIds.indexOf(this.#current!) + 1]);
    if (next && isActive(next)) return next.id;
    this.#readPiggies();
    return this.#piggyIds[0];
  }

  #nextRibbon(): boolean {
    this.#showRibbonAndBadges();
    this.#readPiggies();
    const isStill = this.#piggyIds.length === 1 && this.#ribbonStates.length === 1;
    if (isStill) log.info('Only one piggy icon with one ribbon state. Timer is stoped.');
    return !isStill;
  }

  /** False when no piggy is left. */
  async #switchTo(host: Host, piggyId: string | undefined): Promise<boolean> {
    const { icon } = this;
    const next = getPiggyById(host.get(piggyBank).value, piggyId);
    icon.open.hidden = !next;
    icon.icons.state = this.#visible;
    if (!next) {
      this.#current = undefined;
      log.info('No one piggy left. Rotation presenter was finished.');
      return false;
    }
    if (this.#current === undefined) icon[this.#visible].picture = next.assets.piggyIconUrl;
    else if (this.#current === next.id) log.info('Left only one piggy. Icon rotation animation was skiped.');
    else await this.#rotateTo(host, next);
    this.#current = next.id;
    this.#ribbon = 0;
    this.#showRibbonAndBadges();
    return true;
  }

  async #rotateTo(host: Host, { assets }: Piggy): Promise<void> {
    const other = this.#visible === 'first' ? 'second' : 'first';
    this.icon[other].picture = assets.piggyIconUrl;
    this.ribbon.ribbon.state = 'None';
    this.icon.badge.state = 'none';
    await host.animate(play(this.icon.icons, other === 'second' ? 'firstToSecond' : 'secondToFirst'));
    this.#visible = other;
  }

  /** The coupon's badge wins over the promotion's. */
  #showRibbonAndBadges(): void {
    const [bank, piggy, states] = [this.host.get(piggyBank).value, this.#piggy, this.#ribbonStates];
    this.ribbon.ribbon.state = states[this.#ribbon] ?? states[0]!;
    if (!piggy) return;
    this.#ticking?.end();
    if (this.ribbon.ribbon.state === 'ExpireTime')
      showTimeLeft((this.#ticking = this.host.child()), this.ribbon.timeLeft, piggy.endsAt, roughTimeWithSeconds);
    this.icon.badge.state =
      hasCoupon(piggy) || hasBundlePriceCutCoupon(bank, piggy) ? 'coupon' : moreRewardPromo(piggy) ? 'extraReward' : 'none';
  }
}
