import { nationalDigits, parseContact } from './contact';

test.each([
  ['55 1234 5678', { phone: '+525512345678' }],
  ['(55) 1234.5678', { phone: '+525512345678' }],
  ['52 55-1234-5678', { phone: '+525512345678' }],
  [' +52 55 1234 5678 ', { phone: '+525512345678' }],
  ['+52 1 55 1234 5678', { phone: '+525512345678' }],
  ['52 1234567890', { phone: '+521234567890' }],
  ['5212345678', { phone: '+525212345678' }],
  ['1234567', null],
  ['55123456789', null],
  ['+1 551 234 5678', null],
  ['  Ana.Torres@Example.com ', { email: 'Ana.Torres@Example.com' }],
  ['ana@', null],
  ['', null],
])('%j', (text, contact) => {
  expect(parseContact(text)).toEqual(contact);
});

test.each([
  ['55 1234-5678', '5512345678'],
  ['55123456789', '5512345678'],
  ['+52 55 1234 5678', '5512345678'],
  ['+52 1 55 1234 5678', '5512345678'],
  ['5212345678', '5212345678'],
  ['tel 55', '55'],
])('the number field keeps of %j the digits %j', (typed, kept) => {
  expect(nationalDigits(typed)).toBe(kept);
});
