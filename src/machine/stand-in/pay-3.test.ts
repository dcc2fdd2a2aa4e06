import { testPay } from './pay.testkit.ts';

testPay(3, 3);
