import type { Market } from '../../src/host/editions.ts';
import { tokenOf } from '../tokens.ts';

/** All pages but that for guests have logged Ann in, or `&user=bo`. With `&facebook` she comes to our site by Facebook. */
export function logInOnPage(market: Market): void {
  const query = new URLSearchParams(location.search);
  const user = query.get('user') ?? 'ann';
  if (market === 'site' || market === 'pwa') app_vars.hsid_access_token = tokenOf('hubsign', user);
  if (market === 'canvas' || query.has('facebook'))
    Object.assign(app_vars, { user_sn_id: user, social_name: user, social_access_token: tokenOf('facebook', user) });
  window.loginToHubsign = () => location.assign('?edition=site');
}
