import { testOtherServers } from './other-servers.testkit.ts';

testOtherServers(1);
