import { opened } from '../../framework/outlets.ts';
import { LobbyPluginOutlet } from '../../lobby/api.ts';
import { stories } from '../../stand-in/story.ts';
import { floatingCloud } from './cloud.ts';

export default stories(
  {},
  {
    cloud: {
      opens: (host) => host.start((me) => floatingCloud(me, opened(me, LobbyPluginOutlet)!, 6000)),
      sees: 'cloudBtn',
      closes: ['closeBtn'],
    },
  },
);
