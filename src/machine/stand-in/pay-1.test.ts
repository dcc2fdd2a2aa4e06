import { testPay } from './pay.testkit.ts';

testPay(1, 3);
