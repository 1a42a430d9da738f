/*
 * Checks generated passwords for their length and a character of each kind.
 */
import { generatePassword } from './random';

describe('generatePassword', () => {
  it('makes passwords that satisfy the sign-up rules', () => {
    // The result is random, so a single run could pass by luck.
    for (let attempt = 0; attempt < 200; attempt++) {
      const password = generatePassword();
      expect(password).toMatch(/^(?=.*\d)(?=.*[A-Z])(?=.*[a-z])(?=.*[@#$!%*?&])[\w@#$!%*?&]{9}$/);
    }
  });
});
