import { popup } from '../../framework/popups/popup.ts';
import { button } from '../../framework/views/view.ts';
import { loginEvent } from '../../runtime/analytics/dialogs.ts';
import type { Flow } from '../../runtime/host.ts';
import type { ConnectablePlatform } from './connect.ts';

export interface LoginChoice {
  /** The other ways in. */
  readonly platforms: readonly ConnectablePlatform[];
  /** Shown above it at first. If it answers `true`, the player has asked for another attempt there. */
  readonly notice?: Flow;
}

/** As analytics know them. */
const buttonNames: Partial<Record<ConnectablePlatform, 'FACEBOOK' | 'HUBSIGN' | 'LATER'>> = {
  FACEBOOK: 'FACEBOOK',
  HUBSIGN: 'HUBSIGN',
  STANDALONE: 'LATER',
};

/** Where the player chooses how to go on after a login has failed. */
export const LoginScreen = popup(
  'Start/sceneLogin@.object',
  {
    RETRY: button('retryBtn'),
    FACEBOOK: button('facebookBtn'),
    APPLE_SIGN_IN: button('appleBtn'),
    GOOGLE_PLAY_GAMES: button('googleBtn'),
    HUBSIGN: button('emailBtn'),
    STANDALONE: button('guestBtn'),
  },
  async ({ RETRY, ...logins }, { platforms, notice }: LoginChoice, host): Promise<ConnectablePlatform | 'RETRY'> => {
    const taps = Object.fromEntries(platforms.map((platform) => [platform, logins[platform].tapped]));
    for (const [platform, node] of Object.entries(logins)) node.visible = platform in taps;
    loginEvent(host, 'LOGIN_SCREEN');
    if (notice) await host.delay(0); // until this screen stands
    if ((await notice?.(host)) === true) return 'RETRY';
    const chosen = (await host.choice({ RETRY: RETRY.tapped, ...taps }))[0] as ConnectablePlatform | 'RETRY';
    if (chosen !== 'RETRY') loginEvent(host, `A_LOGIN_SCREEN_BUTTON_${buttonNames[chosen] ?? 'CONNECT'}`);
    if (chosen === 'FACEBOOK') loginEvent(host, 'LOGIN_FB');
    return chosen;
  },
  { showing: 'empty' },
);
LoginScreen.example = { platforms: ['FACEBOOK', 'GOOGLE_PLAY_GAMES', 'STANDALONE'] };
