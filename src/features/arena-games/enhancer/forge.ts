import type { SceneNode } from '../../../engine/nodes/node.ts';
import { sound } from '../../../framework/motion/motion.ts';
import { busy, orTellFailure } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { button, closes, counted, holder, label, sceneView, states } from '../../../framework/views/view.ts';
import { clock, countdown, timeText } from '../../../runtime/clock.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { play, wait } from '../../../runtime/steps.ts';
import { shared } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { deliveries } from '../../../store/api.ts';
import { skusInBundle } from '../../../store/bundles/api.ts';
import { getPaymentPageByType } from '../../../store/pages/api.ts';
import { collectRewards, orAskAgain, showRewards, showUnseenRewards } from '../../../store/rewards/api.ts';
import { buyButtonParts, purchasePaymentPageOption, showOptionPrice } from '../../../store/selling/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import type { EnhancerVisit } from './api.ts';
import type { EnhancerUserState } from './server.ts';
import { activateFreeChest, enhancerState } from './state.ts';
import { chests } from './theme.ts';

const feature = 'ENHANCER_MINI_GAME';

const SkuTile = sceneView('EnhancerMiniGame/sceneSku.object', { icon: holder('skuHolder'), caption: label('skuTxt') });

const Forge = popup(
  'EnhancerMiniGame/sceneEnhancer@.object',
  {
    ...buyButtonParts,
    grades: holder('grades'),
    chest: states('chest', ...chests.map((_, i) => `grade ${i + 1}`), 'better', 'still'),
    dragon: states('dragonFace', 'breathes', 'blows'),
    breath: states('breath', 'blows'),
    heat: states('heat', 'glows'),
    free: counted(button('freeBtn')),
    freeText: label('freeTxt'),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, { opensFreeChest, visit }: { readonly opensFreeChest: boolean; readonly visit: { openedChests: number } }, host) => {
    const [state, session] = [host.get(enhancerState), host.get(Session)];
    const gradeNode = (grade: number): SceneNode | undefined => view.grades.find(`grade_${grade}`);
    const boxOf = (grade: number) => view.chest.find(`look grade ${grade}`)!.find('box')!;

    for (const { grade, bundleId } of state.value?.grades ?? [])
      host.start(async () => {
        const into = gradeNode(grade)?.find('skus');
        if (into) await showRewards(host, into, await skusInBundle(host, bundleId, feature), { tile: SkuTile, isShort: 'always' });
      });
    let counting = host.child();
    const showFree = (now: EnhancerUserState | undefined) => {
      counting.end();
      counting = host.child();
      const { timeToFreeChest = Infinity } = now ?? {};
      const isFree = timeToFreeChest <= clock.now();
      view.free.enabled = isFree;
      view.freeText.text = words(host, 'enhancer_free');
      const tick = (left: number) => void (view.freeText.text = words(host, 'enhancer_rests', timeText(left)));
      if (!isFree && now) countdown(counting, { to: () => timeToFreeChest, tick, done: () => showFree(now) });
    };
    state.watch(host, showFree);

    /** The fire makes the chest better, grade by grade, and then it opens. */
    const forgeChest = async (me: Host, grade: number) => {
      for (let now = 1; now <= grade; now++) {
        view.dragon.state = 'blows';
        view.breath.state = 'blows';
        await me.animate(sound('EnhancerMiniGame/fire'), wait(420));
        view.heat.state = 'glows';
        for (let other = 1; other <= chests.length; other++) gradeNode(other)!.state = other === now ? 'on' : 'off';
        view.chest.state = `grade ${now}`;
        boxOf(now).state = 'closed';
        await me.animate(sound(`EnhancerMiniGame/${now === chests.length ? 'best' : 'better'}`), play(view.chest, 'better'), wait(160));
      }
      await me.animate(play(boxOf(grade), 'opens'));
    };

    /** Whoever has paid for a chest has it, whether they see it open or not. */
    const open = shared(host, async (me, pay: (me: Host) => Promise<boolean>) => {
      const before = state.value?.openedChest?.id;
      const collecting = collectRewards(me, view.chest, async () => {
        const opened = (await pay(me)) ? state.value?.openedChest : undefined;
        if (!opened || opened.id === before) return [];
        visit.openedChests++;
        const skus = await skusInBundle(me, opened.bundleId, feature);
        let isSeen = false;
        me.own(() => isSeen || session.start((all) => showUnseenRewards(all, skus)));
        const grade = clamp(opened.grade, 1, chests.length); // a server may have better ones: they look like our best
        await forgeChest(me, grade);
        isSeen = true;
        await showWinningPopup(me, { title: words(me, `enhancer_grade${grade}`), skuLayout: skus, showFlyCoinsAnim: false });
        return skus;
      });
      await orTellFailure(me, collecting);
    });
    const openFree = () => open(async (me) => (await orAskAgain(me, () => me.ask(activateFreeChest))) !== undefined);
    host.on(view.free.tapped, openFree);

    const page = await getPaymentPageByType(host, feature, true);
    view.buy.visible = page !== undefined;
    if (page) await showOptionPrice(host, view, page.firstOption);
    host.on(view.buy.tapped, () =>
      open(async (me) => {
        const isBought = await purchasePaymentPageOption(me, page?.firstOption, 'NONE');
        if (isBought) await state.refresh();
        return isBought ?? false;
      }),
    );
    host.on(deliveries(feature), () => open(() => state.refresh().then(() => true)));
    if (opensFreeChest && view.free.enabled) await openFree();
  },
);

/** Answers when the player has left the forge. */
export async function openForge(host: Host, opensFreeChest = false): Promise<EnhancerVisit> {
  const visit = { openedChests: 0 };
  if (await busy(host, (me) => me.ask(enhancerState))) await host.show(Forge, { opensFreeChest, visit });
  return visit;
}
