import { zodResolver } from '@hookform/resolvers/zod';
import { useState } from 'react';
import { useForm } from 'react-hook-form';
import { View } from 'react-native';
import { z } from 'zod';

import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { useCaptcha } from './captcha';
import { TurnstileWidget } from './captcha/TurnstileWidget';
import { parseContact } from './contact';
import { mapAuthError } from './errors';
import { FormField } from './FormField';
import { InlineLink } from './InlineLink';
import { enterCode, requestCode } from './one-time-code';
import { SignupStep } from './signup/SignupStep';
import { StepHeading } from './StepHeading';

const schema = z.object({
  contact: z
    .string()
    .refine((text) => parseContact(text) !== null, 'auth.errors.invalidIdentifier'),
});

/** First step of the sign-up: where to send the code. */
export function SignupScreen() {
  const { translate } = useTranslate();
  const captcha = useCaptcha('signup');
  const [message, setMessage] = useState<string | null>(null);
  const { control, handleSubmit, formState } = useForm({
    resolver: zodResolver(schema),
    defaultValues: { contact: '' },
  });

  const sendCode = handleSubmit(async (values) => {
    const contact = parseContact(values.contact)!;
    setMessage(null);
    const { error } = await requestCode({
      contact,
      mode: 'signup',
      captchaToken: captcha.token,
    }).finally(captcha.reset);
    if (error) setMessage(mapAuthError(error, translate));
    else enterCode(contact, 'signup');
  });

  return (
    <SignupStep step={1}>
      <StepHeading
        title={translate('auth.contactQuestion')}
        lines={[translate('auth.contactSubcopy')]}
      />
      <FormField
        control={control}
        name="contact"
        label={translate('auth.contactLabel')}
        autoFocus
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="email"
        keyboardType="email-address"
        onSubmitEditing={() => !captcha.pending && sendCode()}
      />
      <TurnstileWidget {...captcha.widgetProps} />
      <ServerError message={message} />
      <Consent />
      <Button
        title={translate('auth.sendCode')}
        loading={formState.isSubmitting}
        disabled={captcha.pending}
        onPress={sendCode}
      />
      <View style={{ alignItems: 'center', paddingTop: Space.sm }}>
        <Text color="textSecondary">
          {translate('auth.hasAccount')}{' '}
          <InlineLink replace href="/(auth)/login">
            {translate('auth.login')}
          </InlineLink>
        </Text>
      </View>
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
