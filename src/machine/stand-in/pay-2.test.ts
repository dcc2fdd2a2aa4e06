import { testPay } from './pay.testkit.ts';

testPay(2, 3);
