import { hasFlag } from '../../../../framework/feature.ts';
import { afterReels } from '../../../../machine/api.ts';
import type { Host } from '../../../../runtime/host.ts';
import type { DashPointsState } from '../../../../store/dash-points/api.ts';
import { partyPass } from '../server.ts';
import { type PassMilestone, type ProgressInfo, progressOf } from './progress.ts';

/** What screens show: spins that still turn have brought no points yet. */
export const shownPass = afterReels(partyPass, undefined);

const knownPass = (host: Host): DashPointsState | undefined => (host.get(partyPass).isKnown ? host.get(partyPass).value : undefined);

/** Nothing while there is no pass. */
export const progressInfo = (host: Host, before?: number): ProgressInfo | undefined => {
  const pass = knownPass(host);
  return pass && progressOf(pass, before);
};

/** Without a premium track there is nothing to sell, only a bar that fills. */
export const checkPassAvailable = (host: Host, info = progressInfo(host)): boolean =>
  hasFlag(host, 'VuzuRorOvazePass') && (!info || info.milestones.length === 0 || info.hasPremiumMilestones);

/** Reached, and not collected yet. */
export const uncollectedRewards = ({ milestones }: Pick<ProgressInfo, 'milestones'>): PassMilestone['reward'][number][] =>
  milestones.flatMap(({ reward }) => reward.filter(({ id, prize }) => id !== undefined && prize.state === 'COLLECT_AVAILABLE'));
