import { feature, hasFlag } from '../../../framework/feature.ts';
import { isMachineIdle } from '../../../framework/machine-activity.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { IRemoteAssetsHandler } from '../../../framework/views/view.ts';
import { afterReels, Machines } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable, reaches } from '../../../runtime/observable.ts';
import { shared } from '../../../runtime/turns.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { postProcess, SkuId } from '../../../store/rewards/api.ts';
import { LevelUp, levelUpPopupAllower } from './api.ts';
import { buildLevelUpInfo, type LevelUpInfo } from './info.ts';
import { showBigLevelTooltip, showLevelUpTooltip } from './notification.ts';
import { type LevelUpReward, UserInfoServer } from './server.ts';
import { SuperLevelPopup } from './super-level.ts';
import { offerUnlockedMachines } from './unlocked-machines.ts';

const log = logger('LevelUpController', Category.FEATURE);

const walletLevel = perSession((session) => {
  const purse = session.get(wallet);
  const level = new Observable(purse.status.level);
  session.on(purse.changed, (status) => void (level.value = status.level));
  return level;
});
const reachedLevel = afterReels(walletLevel, 1);

async function tryShowLevelBarPopupOrTooltip(host: Host, info: LevelUpInfo): Promise<void> {
  if (!hasFlag(host, 'LevelBar') || info.coinsGift <= 0) return;
  if (info.levelType === 'BIG') await showBigLevelTooltip(host, info.coinsGift);
  if (info.levelType !== 'SUPER') return;
  await host.get(levelUpPopupAllower).waitForAllow(host);
  await interrupt(host, { rank: 'reward', in: ['LOBBY', 'GAME'] }, (me) => me.show(SuperLevelPopup, info));
}

async function tryShowLevelUpTooltip(host: Host, info: LevelUpInfo): Promise<void> {
  if (hasFlag(host, 'levelUpTooltip')) await showLevelUpTooltip(host, info);
  else info.balanceTransaction.apply();
}

/** A super level has the stage first. While the reels go on by themselves its popup must wait, so the toast leads. */
async function handleLevelUp(host: Host, info: LevelUpInfo): Promise<void> {
  const isNotificationMode = info.levelType !== 'SUPER' || !host.get(isMachineIdle).value;
  const steps = [tryShowLevelUpTooltip, tryShowLevelBarPopupOrTooltip];
  for (const step of isNotificationMode ? steps : steps.toReversed()) await step(host, info);
  info.levelBarTransaction.apply();
  await offerUnlockedMachines(host, info.level);
}

/** Has every level that the player reaches paid, one after the other. Nothing of it holds up the reels. */
function levelUps(host: Host): void {
  const reached = host.get(reachedLevel);
  const running = new Observable(0);
  const counted = (flow: (me: Host) => Promise<unknown>) => {
    running.value++;
    return host.run(flow).finally(() => running.value--);
  };
  answer(LevelUp, { waitForLevelUp: (me) => reaches(me, running, (count) => count === 0).then(() => {}) })(host);

  const startLevelUp = (level: number, reward: LevelUpReward) =>
    counted(async (me) => {
      const info = buildLevelUpInfo(me, level, reward);
      me.publish(LevelUp.started, level);
      await Promise.resolve(); // the machine tells that it rests after it has told the end of the spin
      await handleLevelUp(me, info).finally(() =>
        postProcess(
          host,
          info.levelBarRewards.filter(({ skuId }) => skuId !== SkuId.COINS),
        ),
      );
    });

  let userLevel: number | undefined;
  const tryDoLevelUp = shared(host, () =>
    counted(async (me) => {
      userLevel ??= (await me.ask(UserInfoServer.userInfo)).userLevel;
      while (userLevel < reached.value) {
        const release = me.own(me.get(wallet).hold()); // the answer tells the new balance before we know the gift
        const { userLevel: level, reward } = await me.ask(UserInfoServer.doLevelUp);
        me.publish(LevelUp.progressChanged, { level, reward });
        if (reward) host.start(() => startLevelUp(level, reward));
        release();
        if (level <= userLevel) return log.warn(`Not eligible level for Level UP: ${userLevel} != ${reached.value}`);
        userLevel = level;
      }
    }),
  );
  // After a request that has failed, the next spin tries again.
  host.on(Machines.spinEnded, () => tryDoLevelUp());
  reached.watch(host, () => host.start(() => tryDoLevelUp()));
}

/** The coins of big levels must be there when the level comes. */
const loadCoins = (host: Host) => host.get(IRemoteAssetsHandler).request('CoinsVerticalLevelUp');

export default feature({ always: [levelUps, loadCoins] });
