import { isEmailValid, isNameValid, isPasswordConfirmed, isPasswordValid, mailtoHelper } from './account';

test.each([
  ['', '', false],
  ['abc123', '(Password has to contain upper case characters)', false],
  ['ABC123', '(Password has to contain lower case characters)', false],
  ['Abcdefgh', '(Password has to contain number characters)', false],
  ['Abcdefg1~`', '(Password has to contain special character)', false],
  ['Abcde1!', '(Password has to be at least 8 characters)', false],
  ['Abcde1! ', '', true],
])('the password "%s" is refused with its first broken rule: %s', (password, passwordStrength, isValid) => {
  expect(isPasswordValid(password)).toEqual({ passwordStrength, isValid });
});

test('every punctuation character except the backtick and the tilde counts as a special character', () => {
  const special = Array.from({ length: 94 }, (_, i) => String.fromCharCode(33 + i)).filter(
    (character) => /[^A-Za-z0-9]/.test(character) && isPasswordValid(`Abcdefg1${character}`).isValid,
  );
  expect(special).toHaveLength(30);
});

test('names, addresses and confirmations', () => {
  expect([isNameValid('A', 2), isNameValid('Al', 2), isNameValid('', 0)]).toEqual([false, true, false]);
  expect(['a@b.c', 'write to a@b.c now', 'a@b', '@b.c', 'a @b.c', null].map(isEmailValid)).toEqual([
    true,
    true,
    false,
    false,
    false,
    false,
  ]);
  expect([isPasswordConfirmed('a', 'a'), isPasswordConfirmed('a', 'A'), isPasswordConfirmed('', '')]).toEqual([
    true,
    false,
    false,
  ]);
  expect(mailtoHelper('a@b.c', 'R&D?', 'x=1')).toBe('mailto:a@b.c?subject=R%26D%3F&body=x%3D1');
});
