import { hasFlag } from '../../../framework/feature.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { checkTutorial } from '../../../framework/tutorial/progress.ts';
import { button, holder, label } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { GlimStore } from '../../api.ts';
import { collectRewards } from '../../rewards/collect.ts';
import { showRewards } from '../../rewards/icons.ts';
import { BUCKS_STORE_TUTORIAL } from '../api.ts';
import { bucksText } from '../popups.ts';
import { bucksBalance, BucksServer, type Migration, migrationFrom } from './server.ts';

const MigrationPopup = popup(
  'GlimBucks/Popups/sceneGlimBucksMigration@.object',
  { before: label('balanceBeforeTxt'), rewards: holder('rewards'), collect: button('collectBtn') },
  async (view, { balanceBefore, rewards }: Migration, host) => {
    view.before.text = words(host, 'bucks_migrationBefore', bucksText(balanceBefore));
    await showRewards(host, view.rewards, rewards);
    await host.next(view.collect.tapped);
    const collect = (me: Host) => me.ask(BucksServer.collectMigration).then(() => rewards);
    return (await collectRewards(host, view.rewards, collect, {})) !== undefined;
  },
);

async function leadThrough(host: Host, migration: Migration): Promise<boolean> {
  if (!(await host.show(MigrationPopup, migration))) return false;
  if (!(await checkTutorial(host, BUCKS_STORE_TUTORIAL, 'Remote'))) return false;
  await host.ask(GlimStore.open, {
    transactionSourceType: 'UNKNOWN',
    tab: 'GLIM_BUCKS',
    inAppId: '',
    activationSource: 'glim_bucks_v2_onboarding_in_store',
    hasGlimBucksReward: migration.glimBucksReward > 0,
    popupTrigger: 'LOGIN',
  });
  await host.wait(host.get(bucksBalance).refresh());
  return true;
}

export async function migrate(host: Host): Promise<boolean> {
  if (hasFlag(host, 'glimBucksV2')) return false;
  const migration = migrationFrom(await host.ask(BucksServer.migration));
  return (migration && (await interrupt(host, { rank: 'reward' }, (me) => leadThrough(me, migration)))) ?? false;
}
