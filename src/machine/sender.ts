import type { Host } from '../runtime/host.ts';
import { IRequestConveyor } from '../runtime/server.ts';
import type { GameServer } from './slot.ts';

/** Sends machine requests over the player's connection. Their `guid` lets them be sent again without playing twice. */
export const machineServer =
  (host: Host): GameServer =>
  async (machine, ask) =>
    (await host.get(IRequestConveyor).send({
      base: 'stage_data:main_server_path',
      path: `${machine}/${ask.route}`,
      http: 'POST',
      isRepeatable: ask.route === 'startGame', // for all others the machine itself asks again
      args: ask,
      envelope: 'MAIN',
    })) as Readonly<Record<string, unknown>>;
