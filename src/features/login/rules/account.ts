import { config } from '@/platform/config';

export const TERMS_POLICY = [
  { id: 'termsConditions', name: 'Terms and conditions', url: config.TERMS_URL },
  { id: 'policy', name: 'Privacy policy', url: config.PRIVACY_POLICY_URL },
] as const;

type Text = string | null | undefined;

/** Whether the text contains an email address. */
export const isEmailValid = (text: Text): boolean => /\S@\S+\.\S/.test(text ?? '');

export const isNameValid = (text: Text, minimumLength: number): boolean =>
  Boolean(text) && (text ?? '').length >= minimumLength;

const PASSWORD_RULES = [
  { isKept: (text: string) => /[A-Z]/.test(text), failure: '(Password has to contain upper case characters)' },
  { isKept: (text: string) => /[a-z]/.test(text), failure: '(Password has to contain lower case characters)' },
  { isKept: (text: string) => /[0-9]/.test(text), failure: '(Password has to contain number characters)' },
  // ASCII punctuation except the backtick and the tilde.
  { isKept: (text: string) => /[!-/:-@[-_{-}]/.test(text), failure: '(Password has to contain special character)' },
  { isKept: (text: string) => text.length >= 8, failure: '(Password has to be at least 8 characters)' },
];

/** `passwordStrength` is the message for the first rule that the password breaks. */
export const isPasswordValid = (text: Text): { passwordStrength: string; isValid: boolean } => {
  if (!text) return { passwordStrength: '', isValid: false };
  const broken = PASSWORD_RULES.find(({ isKept }) => !isKept(text));
  return { passwordStrength: broken?.failure ?? '', isValid: !broken };
};

export const isPasswordConfirmed = (password: Text, confirmation: Text): boolean =>
  Boolean(password) && (password ?? '').localeCompare(confirmation ?? '') === 0;

export const mailtoHelper = (address: string, subject: string, body: string): string =>
  `mailto:${address}?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body)}`;
