import type { Provider } from '../../runtime/inject.ts';
import { int, or, text } from '../../runtime/record.ts';
import { config } from '../../runtime/settings.ts';

const FacebookConfig = config({
  'stage_data:facebook_app_id': text,
  'stage_data:facebook_namespace': text,
  'facebook:api_version': text,
  'facebook:FriendsLimit': or(int, 1000),
  'facebook:login_behavior': or(int, 1),
});

export const facebookSettings = {
  name: 'FacebookSettings',
  make(scope) {
    const set = scope.get(FacebookConfig);
    return {
      appId: set['stage_data:facebook_app_id'],
      namespace: set['stage_data:facebook_namespace'],
      apiVersion: set['facebook:api_version'],
      timeoutMs: 15_000,
      friendsLimit: set['facebook:FriendsLimit'],
      loginBehavior: set['facebook:login_behavior'],
    };
  },
} satisfies Provider<object>;
