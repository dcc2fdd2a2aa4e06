import type { SceneNode } from '../../engine/nodes/node.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { showTip } from '../../framework/toolkit/tooltip.ts';
import { build, label, progress, sceneView, states } from '../../framework/views/view.ts';
import { noticeTurn } from '../../framework/widgets/notices.ts';
import { lobbyVisit } from '../../lobby/api.ts';
import { HrPower } from '../../lobby/bottom-bar/api.ts';
import { powerReminderTooltipSettings } from '../../lobby/configuration/api.ts';
import { clock } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { plural, words } from '../../runtime/words.ts';
import { timeBonusInfo } from '../../store/time-bonuses/api.ts';

const Power = sceneView('BottomBar2023/sceneHrPower.object', {
  root: states('hrPower', 'charging', 'promo'),
  progress: progress('powerProgress'),
  count: label('powerTxt'),
});

const log = logger('SpecialBonusTooltips', Category.FEATURE);

const tooltipMs = 4000;
/** Until the bonus button has shown itself. */
const buttonMs = 1500;

/** Every bonus that the player collects brings the wheel nearer. This tells how near it is. */
export async function bonusPower(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, Power, into);
  await host.ask(timeBonusInfo);
  const info = host.get(timeBonusInfo);
  const missing = () => info.value.megaBonus.required - info.value.megaBonus.collected;
  info.watch(host, ({ megaBonus: { collected, required } }) => {
    into.visible = required > 0;
    view.progress.value = collected / (required || 1);
    view.count.text = `${collected}/${required}`;
  });
  const showMegaBonusPromo = () => void (view.root.state = missing() <= 1 ? 'promo' : 'charging');
  const showPowerTooltip = () => {
    if (!into.visible) return undefined;
    const left = missing();
    return showTip(host, into, left > 0 ? plural(host, 'plural_mega_power_{0}', left) : words(host, 'mega_power_full'), tooltipMs);
  };
  showMegaBonusPromo();
  host.on(HrPower.showMegaBonusPromo, showMegaBonusPromo);
  host.on(HrPower.clicked, showPowerTooltip);
  const tellPower = async (me: Host) => {
    await noticeTurn(me, { type: 'MegaBonusPower', isUrgent: false });
    await showPowerTooltip();
  };
  host.on(HrPower.showTooltip, () => host.run(tellPower));
  host.start((me) => remindOfBonus(me, into));
}

/** Whoever comes back from a machine may have missed that a bonus has become ready. */
async function remindOfBonus(host: Host, into: SceneNode): Promise<void> {
  log.debug('Init Special Bonus Tooltips');
  const { isImproveEnabled, showTooltipAfterAnim } = host.get(powerReminderTooltipSettings);
  const bonuses = () => host.get(timeBonusInfo).value;
  const isReady = () => bonuses().currentBonus.readyAt <= clock.now();
  const text = () => (bonuses().megaBonus.collected < bonuses().megaBonus.required ? 'mega_power_reminder' : 'mega_power_full');
  if (!isImproveEnabled || host.get(lobbyVisit).userCameFromSource !== 'GAME' || !into.visible || !isReady()) return;
  if (showTooltipAfterAnim) await host.delay(buttonMs);
  await interrupt(host, { rank: 'news' }, async (me) => isReady() && showTip(me, into, words(me, text()), tooltipMs));
}
