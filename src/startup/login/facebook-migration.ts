import { type FacebookStatus, plugin } from '../../native/plugins.ts';
import { Category, logger } from '../../runtime/log.ts';
import { must, reader, text } from '../../runtime/record.ts';
import { settings } from '../services/settings-files.ts';

const log = logger('Facebook', Category.SOCIAL);

const doneKey = 'facebookLoginStatus';
const readLogin = reader({ AccessToken: { Token: must(text), ExpirationTime: must(text) } });

/** The login that the desktop's former program has left behind, so that the update asks the player nothing. It counts once. */
export function inheritedLogin(): FacebookStatus | undefined {
  try {
    const shell = plugin('shell');
    const stored = shell && localStorage.getItem(doneKey) === null && settings.get(shell.applicationId);
    if (!stored) return undefined;
    const { Token, ExpirationTime } = readLogin(JSON.parse(stored)).AccessToken;
    const expiresIn = String(Math.floor((Date.parse(ExpirationTime) - Date.now()) / 1000));
    const known = { session_key: true, expiresIn, userID: settings.get('SocialNetwork.Id') };
    localStorage.setItem(doneKey, JSON.stringify({ status: 'connected', authResponse: known }));
    return { status: 'connected', authResponse: { ...known, accessToken: Token } };
  } catch {
    log.warn('facebook migration failed'); // without the reason, which may quote the token
    return undefined;
  }
}
