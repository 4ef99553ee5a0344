import {
  appendBioStarter,
  profileDraftChanged,
  USERNAME_PATTERN,
  usernameErrorText,
} from './field-rules';

test.each([
  ['Casa Verde ', 'Casa Verde', false],
  [' \n', null, false],
  ['', '  ', false],
  ['', 'Casa', true],
  ['casa', 'Casa', true],
])('the draft %j against the stored %j is a change: %s', (draft, stored, isChange) => {
  expect(profileDraftChanged(draft, stored)).toBe(isChange);
});

test.each([
  ['', 'Suelo vender… '],
  ['Hola  ', 'Hola\nSuelo vender… '],
  ['Hola\nSuelo vender… ', 'Hola\nSuelo vender… '],
  ['x'.repeat(155), `${'x'.repeat(155)}\nSuel`],
  ['x'.repeat(160), 'x'.repeat(160)],
])('a starter after %j', (draft, bio) => {
  expect(appendBioStarter(draft, 'Suelo vender…')).toBe(bio);
});

test('a username is 3 to 24 plain letters, digits and underscores', () => {
  const tried = ['ab', 'abc', 'casa_01', 'casa-01', 'casa.01', 'año_01', 'a'.repeat(25), 'abc\n'];
  expect(tried.filter((name) => USERNAME_PATTERN.test(name))).toEqual(['abc', 'casa_01']);
});

test.each([
  [{ code: '23505', message: 'duplicate key' }, 'auth.errors.usernameTaken'],
  [{ code: 'P0001', message: 'username_change_cooldown' }, 'profile.edit.usernameCooldownError'],
  [null, 'profile.edit.saveError'],
])('the refusal %j is told as %s', (error, text) => {
  expect(usernameErrorText(error)).toBe(text);
});
