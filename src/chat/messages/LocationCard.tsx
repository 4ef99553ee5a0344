import { Linking } from 'react-native';

import { ChatCard, ChatCardActions, ChatCardBody, ChatCardHeader } from '@/chat-cards/ChatCard';
import { googleMapsUrl } from '@/data/places/places';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

type SharedLocation = { name: string; address: string | null; lat: number; lng: number };

type LocationCardProps = { writer: string; location: SharedLocation };

export function LocationCard({ writer, location }: LocationCardProps) {
  const { translate } = useTranslate();
  return (
    <ChatCard>
      <ChatCardHeader
        tone="tint"
        icon="location"
        title={translate('chats.locationMessage')}
        writer={writer}
      />
      <ChatCardBody style={{ gap: Space.hair }}>
        <Text rung="bodyStrong">{location.name}</Text>
        {location.address ? (
          <Text rung="label" weight="plain" color="textSecondary" style={{ lineHeight: 18 }}>
            {location.address}
          </Text>
        ) : null}
      </ChatCardBody>
      <ChatCardActions>
        <Button
          title={translate('places.openInMaps')}
          icon="map-outline"
          size="sm"
          variant="secondary"
          onPress={() => void Linking.openURL(googleMapsUrl(location)).catch(() => {})}
          style={{ flex: 1 }}
        />
      </ChatCardActions>
    </ChatCard>
  );
}
