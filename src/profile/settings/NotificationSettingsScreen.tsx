import { Fragment, useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';

import { useUserId } from '@/data/session';
import { usePushPreferences, useUpdatePushPreferences } from '@/notifications/push-preferences';
import { switchPush } from '@/notifications/push-token';
import { getPushEnabled } from '@/notifications/push/switch';
import { Divider } from '@/ui/controls/Divider';
import { Text } from '@/ui/controls/Text';
import { FormSection } from '@/ui/fields/FormSection';
import { ToggleField } from '@/ui/fields/ToggleField';
import { useTranslate } from '@/ui/i18n';
import { showToast } from '@/ui/overlays/toasts';
import { Layout, Space } from '@/ui/tokens';

import { SectionHint } from './SectionHint';

/** In a browser one only chooses what comes to one's phones. */
const GETS_PUSHES = process.env.EXPO_OS !== 'web';
const RESTING = { opacity: 0.45 };

const CATEGORIES = ['messages', 'offers', 'reviews', 'follows', 'wishlist', 'engagement'] as const;

export function NotificationSettingsScreen() {
  const { translate } = useTranslate();
  const userId = useUserId();
  const { data: preferences } = usePushPreferences();
  const update = useUpdatePushPreferences();
  const [isOn, setIsOn] = useState(GETS_PUSHES);
  const isOff = GETS_PUSHES && !isOn;
  const tellFailure = () => showToast({ tone: 'error', title: translate('auth.errors.generic') });

  useEffect(() => {
    if (GETS_PUSHES) void getPushEnabled().then(setIsOn);
  }, []);

  return (
    <ScrollView contentContainerStyle={Layout.formPage}>
      <FormSection title={translate('settings.pushNotifications')}>
        <View style={!GETS_PUSHES && RESTING}>
          <ToggleField
            variant="bare"
            disabled={!GETS_PUSHES}
            label={translate('settings.notifications.masterLabel')}
            value={isOn}
            onValueChange={(next) =>
              switchPush(userId, next).then(() => setIsOn(next), tellFailure)
            }
          />
        </View>
        <Divider />
        <View style={isOff && RESTING}>
          <Text
            rung="labelStrong"
            color="textSecondary"
            style={{ marginTop: Space.md, marginBottom: Space.xs }}
          >
            {translate('settings.notifications.categoriesTitle')}
          </Text>
          {CATEGORIES.map((category, index) => (
            <Fragment key={category}>
              {index > 0 && <Divider />}
              <ToggleField
                variant="bare"
                disabled={isOff}
                label={translate(`settings.notifications.categories.${category}`)}
                value={preferences?.[category] ?? true}
                onValueChange={(next) =>
                  update.mutateAsync({ [category]: next }).catch(tellFailure)
                }
              />
            </Fragment>
          ))}
        </View>
      </FormSection>
      <SectionHint>{translate('settings.notifications.hint')}</SectionHint>
    </ScrollView>
  );
}
