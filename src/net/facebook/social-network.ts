import { minutes } from '../../runtime/durations.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { type Form, int, lenient, list, must, type Of, or, reader, text } from '../../runtime/record.ts';
import { config } from '../../runtime/settings.ts';
import { IGameSession } from '../session.ts';
import { type AuthResponse, facebookAuth, getAuthResponse, nowInSeconds, setAuthResponse } from './auth.ts';
import { installGraphApiCache } from './graph-cache.ts';
import { isGranted, type Permission, PermissionGrant, toPermissions } from './permissions.ts';
import { facebookSdk, type FacebookSdk } from './sdk.ts';
import { facebookSettings } from './settings.ts';
import type { SocialProfile } from './social-user.ts';
import { sendMessage } from './variables.ts';

const GraphConfig = config({ 'facebook:graph_url': or(text, 'https://graph.facebook.com/') });

const Picture = { data: { url: text } };
const Me = {
  id: must(text),
  name: text,
  first_name: text,
  last_name: text,
  email: or(text, 'Unknown'),
  gender: lenient(int), // some versions of the network write a word
  location: { city: or(text, 'Unknown'), country: or(text, 'Unknown') },
  likes: { data: list({ name: text }) },
  picture: Picture,
};
const Friends = {
  data: list({ id: must(text), name: text, first_name: text, picture: Picture }),
  summary: { total_count: int },
};

/** Somebody whom the player knows there, and who plays too. */
export interface SocialFriend {
  readonly id: string;
  readonly name: string;
  readonly firstName: string;
  readonly avatarUrl: string;
}

/** A picture was sent, and the network has not said where it lies. */
class StagingUploadFailed extends Error {
  override name = 'StagingUploadFailed';
}

/** What the player's social network can do for the game. */
export class SocialNetwork {
  constructor(
    private readonly session: Host,
    private readonly sdk: FacebookSdk,
  ) {}

  async getMe(): Promise<SocialProfile & { readonly avatarUrl: string }> {
    if (!getAuthResponse()) await this.readStatus();
    const [me, { summary, data }] = await Promise.all([this.#read('me', Me), this.#readFriends()]);
    const token = getAuthResponse()?.accessToken;
    return {
      id: me.id,
      name: me.name,
      firstName: me.first_name,
      lastName: me.last_name,
      email: me.email,
      ...me.location,
      gender: me.gender ?? 2,
      likedPages: me.likes.data.map(({ name }) => name),
      friendsCount: summary.total_count,
      friendsInAppCount: data.length,
      avatarUrl: me.picture.data.url,
      ...(token && { accessToken: { token } }),
    };
  }

  /** Those who play. The network tells only of players who let the game see their friends. */
  async getFriends(): Promise<SocialFriend[]> {
    const { data } = await this.#readFriends();
    return data.map(({ id, name, first_name, picture }) => ({ id, name, firstName: first_name, avatarUrl: picture.data.url }));
  }

  /** Lets the player send a request to these people, or to others whom they choose. Answers who has got it: nobody if they turn back. */
  async sendRequest(request: { readonly title: string; readonly message: string; readonly to?: readonly string[] }): Promise<string[]> {
    try {
      const answer = await this.sdk.showDialog({ method: 'apprequests', ...request, to: request.to?.join(',') });
      return reader({ to: list(text) })(answer ?? {}).to;
    } catch (error) {
      if (isCancelled(error)) return [];
      throw error;
    }
  }

  async getAccessToken(): Promise<string> {
    if (!getAuthResponse()?.accessToken) await this.readStatus();
    const token = getAuthResponse()?.accessToken;
    if (!token) throw new Error('The social network gives this player no access token.');
    return token;
  }

  async readStatus(): Promise<void> {
    setAuthResponse((await this.#answered(this.sdk.getLoginStatus()))?.authResponse as AuthResponse | undefined);
  }

  async tryRelogin(options: Parameters<FacebookSdk['login']>[1]): Promise<void> {
    const granted = (await this.getCurrentPermissions().catch(() => [])).map(({ permission }) => permission);
    setAuthResponse((await this.sdk.login(granted, options)).authResponse as AuthResponse | undefined);
    this.forgetAnswers();
  }
  /** The player has let the game know more of them, or less: what the network has said before counts no longer. */
  forgetAnswers(): void {
    installGraphApiCache(graphCache);
  }

  async getCurrentPermissions(): Promise<PermissionGrant[]> {
    return (await this.#read('me/permissions', { data: list(PermissionGrant) }, {})).data;
  }
  async has(permission: Permission): Promise<boolean> {
    return (await this.getCurrentPermissions()).some((one) => toPermissions(one) === permission && isGranted(one));
  }

  /** From time to time the player must allow anew what the game knows of them. */
  isDataAccessExpired(): boolean {
    const auth = getAuthResponse();
    return !auth || (auth.data_access_expiration_time ?? Infinity) < nowInSeconds();
  }
  async reauthorizeDataAccess(): Promise<void> {
    await this.tryRelogin({ auth_type: 'reauthorize' });
    await this.getCurrentPermissions();
  }

  /** Puts a PNG, as Base64, where the network's dialogs can show it. Answers its address there. */
  async postPictureToStaging(picture: string): Promise<string> {
    const form = new FormData();
    form.append('access_token', await this.getAccessToken());
    try {
      const bytes = Uint8Array.from(atob(picture), (byte) => byte.charCodeAt(0));
      form.append('file', new Blob([bytes], { type: 'image/png' }), 'picture.png');
      const answer = await fetch(`${this.session.get(GraphConfig)['facebook:graph_url']}me/staging_resources`, {
        method: 'POST',
        body: form,
        signal: AbortSignal.timeout(uploadMs),
      });
      return reader({ uri: must(text) })(await answer.json()).uri;
    } catch (error) {
      throw new StagingUploadFailed('The social network has not taken the picture.', { cause: error });
    }
  }

  async logout(): Promise<void> {
    await this.sdk.logout();
    delete facebookAuth.auth;
  }

  #readFriends() {
    const { friendsLimit: limit } = this.session.get(facebookSettings);
    return this.#read('me/friends', Friends, { fields: 'id,name,first_name,picture', limit });
  }
  async #read<F extends Form>(path: string, form: F, params: object = { fields: Object.keys(form).join(',') }): Promise<Of<F>> {
    try {
      return reader(form)(await this.#answered(this.sdk.api(path, 'GET', { ...params })), path);
    } catch (error) {
      sendMessage('The social network has not answered', { path });
      throw error;
    }
  }
  /** A plug-in may hang itself up. Its dialogs wait for the player as long as they like. */
  async #answered<T>(work: Promise<T>): Promise<T> {
    const { timeoutMs } = this.session.get(facebookSettings);
    const waiting = this.session.child();
    const late = waiting.delay(timeoutMs).then((): never => {
      throw new Error(`The social network has said nothing for ${timeoutMs / 1000} s.`);
    });
    try {
      return await Promise.race([waiting.wait(work), late]);
    } finally {
      waiting.end();
    }
  }
}

/** Milliseconds: a picture is large, and phones send slowly. */
const uploadMs = 60_000;

const isCancelled = (error: unknown) => Number((error as { errorCode?: unknown } | undefined)?.errorCode) === 4201;

/** Milliseconds: friends seldom change while the player is here. */
const graphCache = { keepMs: minutes(5), size: 50 };

/** The network of a player who has logged in by it; others have none. */
export const socialNetwork = perSession((session): SocialNetwork | undefined => {
  const sdk = session.get(IGameSession).loginMode.hasSocialProfile ? facebookSdk() : undefined;
  if (!sdk) return undefined;
  installGraphApiCache(graphCache);
  return new SocialNetwork(session, sdk);
});

/** Where the network shows the picture of any of its users. */
export const socialPictureOf = (host: Host, id: string): string =>
  `${host.get(GraphConfig)['facebook:graph_url']}${encodeURIComponent(id)}/picture`;
