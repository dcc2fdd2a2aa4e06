import type { Market } from '../../src/native/editions.ts';
import { pluginsFor } from '../device/plugins.ts';
import { tokenOf } from '../tokens.ts';

/** All pages but that for guests have logged Ann in, or `&user=bo`. With `&facebook` she comes to our site by Facebook. */
export function logInOnPage(market: Market): void {
  const query = new URLSearchParams(location.search);
  const user = query.get('user') ?? 'ann';
  if (market === 'site' || market === 'pwa') app_vars.hsid_access_token = tokenOf('hubsign', user);
  if (market === 'canvas' || query.has('facebook')) enterFacebook(user);
  if (market === 'guest') offerLogins();
}

/** The network's script, and what it has told the page. */
function enterFacebook(user: string): void {
  const sdk = pluginsFor({ ...Object.fromEntries(new URLSearchParams(location.search)), market: 'canvas' }, (address) =>
    open(address),
  ).facebook;
  if (sdk) globalThis.facebookSdk = { ...sdk, showDialog: async (options) => (await isAllowed(options)) && sdk.showDialog(options) };
  void sdk?.login([]);
  const picture = { social_picture_url: '/server/avatars/7.png' };
  Object.assign(app_vars, { user_sn_id: user, social_name: user, social_access_token: tokenOf('facebook', user), ...picture });
}
const isAllowed = ({ title, message }: Readonly<Record<string, unknown>>) => ask(`${String(title)}: ${String(message)}`, 'Send');

/** The ways from a guest's page to an account. */
export function offerLogins(): void {
  const goOn = (edition: Market, user: string) => location.assign(`/web.html?${new URLSearchParams({ edition, user })}`);
  window.loginToHubsign = async (confirm = async () => true) => {
    const user = await askWho('Your e-mail address', 'ann@glimmerbay.example');
    if (user && (await confirm(tokenOf('hubsign', user)))) goOn('site', user);
  };
  window.connectToSN = async () => {
    const user = await askWho('Your name on the social network', 'ann');
    if (user) goOn('canvas', user);
  };
}

/** Stands in for a platform's own window, and believes everybody. */
const askWho = async (question: string, proposal: string): Promise<string> => (await ask(question, 'Log in', proposal)) || '';

/** With a proposal the player writes an answer, which comes back; otherwise they only say yes. Nothing when they turn back. */
function ask(question: string, yes: string, proposal?: string): Promise<string> {
  const dialog = document.createElement('dialog');
  const control = 'display:block;box-sizing:border-box;width:100%;margin-top:12px;padding:12px;font:inherit;border:0;border-radius:10px';
  dialog.style.cssText =
    'width:320px;padding:24px;border:3px solid #ffcf3f;border-radius:20px;font:bold 18px sans-serif;color:#fff;background:#2a1068';
  dialog.innerHTML = `<form method="dialog"><label><span></span><input required style="${control}"></label>
    <button value="yes" style="${control};color:#fff;background:#148a24">${yes}</button>
    <button formnovalidate style="${control};color:#fff;background:none">Cancel</button></form>`;
  dialog.querySelector('span')!.textContent = question;
  const input = dialog.querySelector('input')!;
  input.value = proposal ?? yes;
  if (proposal === undefined) input.style.display = 'none';
  document.body.append(dialog);
  dialog.showModal();
  return new Promise((answer) =>
    dialog.addEventListener('close', () => {
      dialog.remove();
      answer(dialog.returnValue === 'yes' ? input.value.trim() : '');
    }),
  );
}
