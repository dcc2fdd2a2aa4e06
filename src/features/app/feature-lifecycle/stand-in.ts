import { standIn } from '../../../stand-in/stand-in.ts';
import { LifecycleServer } from './server.ts';

const week = 7 * 24 * 3_600_000;

export const lifecycleStandIn = standIn(LifecycleServer, {
  info: () => ({ features: [{ id: 'BlastSeasonal', endsAt: week, configId: 'first' }] }),
});
