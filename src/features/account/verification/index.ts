/*
 * Answers both Verification requests: verify runs the whole flow, while isNeeded just passes on
 * the server's current flag.
 */
import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { Verification } from './api.ts';
import { VerificationServer } from './server.ts';
import { verify } from './verify.ts';

export default feature({
  always: [answer(Verification, { verify, isNeeded: async (host) => (await host.ask(VerificationServer.state)).isNeeded })],
});
