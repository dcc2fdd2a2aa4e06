import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { stories } from '../../../stand-in/story.ts';
import { sayHaveFun } from './unlock-features.ts';
import { welcomeBonusStep } from './welcome-bonus.ts';

export default stories(
  {},
  {
    welcome: {
      opens: (host) => tutorial(host, 'WELCOME', 'InMemory', [welcomeBonusStep(host, 250_000)]),
      sees: 'welcomeBtn',
      closes: ['back'],
    },
    haveFun: { machine: 585, opens: (host) => host.run(sayHaveFun), sees: 'haveFun' },
  },
);
