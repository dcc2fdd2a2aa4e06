import { BonusGames } from '../../../../bonus/api.ts';
import { feature } from '../../../../framework/feature.ts';
import { fill } from '../../../../framework/screen/outlets.ts';
import { MachineRightSlot } from '../../../../machine/api.ts';
import type { Host } from '../../../../runtime/host.ts';
import { PersonalJackpots } from './api.ts';
import { personalJackpots } from './controller.ts';
import { vault } from './vault.ts';

const playRestoredGames = (host: Host) =>
  void host.on(PersonalJackpots.additionalRewardsExist, (game) => host.publish(BonusGames.start, game));

export default feature({ always: [personalJackpots, playRestoredGames], game: [fill(MachineRightSlot, vault, 0)] });
