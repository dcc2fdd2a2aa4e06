import { forgetLogin } from '../../../net/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { ExternalApi } from '../../../shell/external-api.ts';

export function logOut(host: Host): Promise<void> {
  forgetLogin(host);
  return host.get(ExternalApi).logOut();
}
