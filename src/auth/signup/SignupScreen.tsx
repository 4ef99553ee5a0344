import { z } from 'zod';

import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';

import { useCaptcha } from '../captcha/useCaptcha';
import { requestCode, useEnterCode } from '../code/one-time-code';
import { parseContact } from '../contact';
import { mapAuthError } from '../errors';
import { FormField } from '../form/FormField';
import { FormSubmit } from '../form/FormSubmit';
import { InlineLink, OtherWay } from '../form/InlineLink';
import { StepHeading } from '../form/StepHeading';
import { useAuthForm } from '../form/useAuthForm';
import { SignupStep } from './SignupStep';

const schema = z.object({
  contact: z
    .string()
    .refine((text) => parseContact(text) !== null, 'auth.errors.invalidIdentifier'),
});

/** First step of the sign-up: where to send the code. */
export function SignupScreen() {
  const { translate } = useTranslate();
  const captcha = useCaptcha('signup');
  const enterCode = useEnterCode();

  const form = useAuthForm({
    schema,
    defaultValues: { contact: '' },
    captcha,
    async send(values) {
      const contact = parseContact(values.contact)!;
      const error = await captcha.spend((token) => requestCode(contact, 'signup', token));
      if (error) return mapAuthError(error, translate);
      enterCode(contact, 'signup');
    },
  });

  return (
    <SignupStep step={1}>
      <StepHeading
        title={translate('auth.contactQuestion')}
        lines={[translate('auth.contactSubcopy')]}
      />
      <FormField
        autoFocus
        form={form}
        name="contact"
        kind="account"
        label={translate('auth.contactLabel')}
      />
      <FormSubmit form={form} title={translate('auth.sendCode')}>
        <Consent />
      </FormSubmit>
      <OtherWay
        question={translate('auth.hasAccount')}
        href="/(auth)/login"
        label={translate('auth.login')}
      />
    </SignupStep>
  );
}

function Consent() {
  const { translate } = useTranslate();
  return (
    <Text rung="label" weight="plain" color="textSecondary" leading={19 / 13}>
      {translate('auth.consentPrefix')}{' '}
      <InlineLink href="/legal/terms">{translate('legal.terms')}</InlineLink>{' '}
      {translate('auth.consentAnd')}{' '}
      <InlineLink href="/legal/privacy">{translate('legal.privacy')}</InlineLink>.
    </Text>
  );
}
