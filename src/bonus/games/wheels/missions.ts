import { wait } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import type { BonusGame } from '../../api.ts';
import { oneSpin } from './one-spin.ts';

/** The clock of the belfry picks what the player does next in machine 502. The machine learns it as the mode of the outcome. */
export const missionSelector = (skip?: string): BonusGame =>
  oneSpin({
    assets: 'BonusBelfry',
    scene: 'BonusBelfry/sceneMissions@.object',
    button: 'btn',
    ...(skip && { skip }),
    sectors: 6,
    createSectorInfo: ({ combinationId: missionId, rewards: [reward] }) => ({ missionId, amount: reward?.info.amount ?? 0 }),
    label: ({ amount }) => String(amount),
    prepare: (_, { show }) => show('btn_skip', skip !== undefined),
    rotation: { isNeedle: true, turns: 4 },
    end: ({ missionId, amount }, _, actions) => [
      (host) => actions.text('txt_mission', words(host, `wheel_mission_${missionId}`, amount)),
      actions.set('missionIcon', `mission_${missionId}`),
      actions.play('mission', 'show'),
      actions.click('btn_accept'),
      actions.stop('sound_bg'),
      actions.play('mission', 'hide'),
      wait(100),
    ],
  });

export default missionSelector('btn_skip');
