import { View } from 'react-native';

import { profileName } from '@/data/format';
import { formatCityLabelCompact } from '@/data/location/cities';
import type { ProfileRow } from '@/data/profile-data';
import { Avatar } from '@/ui/controls/Avatar';
import { Card } from '@/ui/controls/Card';
import { Icon } from '@/ui/controls/Icon';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, rung, Space, UpperCaption } from '@/ui/tokens';

import { CityLine } from '../../CityLine';
import { useInterestNames } from '../../interests';
import { NameAndHandle } from '../../NameAndHandle';

function Interests({ names }: { names: string[] }) {
  const theme = useTheme();
  const { translate } = useTranslate();

  if (names.length === 0) {
    const box = { padding: Space.md, borderRadius: Radius.md };
    return (
      <View style={[Layout.row2, box, { backgroundColor: theme.backgroundElement }]}>
        <Icon name="sparkles-outline" size="sm" color={theme.textSecondary} />
        <Text rung="label" color="textSecondary" leading={1.3} style={{ flex: 1 }}>
          {translate('profile.edit.interestsEmpty')}
        </Text>
      </View>
    );
  }

  const chip = {
    paddingHorizontal: Space.md,
    paddingVertical: Space.sm,
    borderRadius: Radius.pill,
    backgroundColor: theme.tintSoft,
  };
  return (
    <View style={Layout.wrap2}>
      {names.map((name) => (
        <View key={name} style={chip}>
          <Text rung="captionStrong" color="onTintSoft" scale="chrome">
            {name}
          </Text>
        </View>
      ))}
    </View>
  );
}

/** The person's profile as others will read it. */
export function ProfilePreview({ profile }: { profile: ProfileRow }) {
  const { translate } = useTranslate();
  const interests = useInterestNames(profile.profile_interests);
  const name = profileName(profile);
  const city = formatCityLabelCompact(profile.cities);
  const bio = profile.bio?.trim();

  return (
    <Card style={{ padding: Space.xl, gap: Space.lg, borderRadius: Radius.xl }}>
      <Text color="textSecondary" style={[UpperCaption, rung('micro', 'heavy')]}>
        {translate('profile.edit.previewEyebrow')}
      </Text>
      <View style={Layout.row3}>
        <Avatar size={72} serif avatarUrl={profile.avatar_url} name={name} />
        <NameAndHandle name={name} username={profile.username}>
          {!!city && <CityLine label={city} style={{ marginTop: Space.xs }} />}
        </NameAndHandle>
      </View>
      <Text rung="bodySmall" weight="plain" leading={1.5} color={bio ? 'text' : 'textSecondary'}>
        {bio || translate('profile.edit.bioEmpty')}
      </Text>
      <Interests names={interests} />
    </Card>
  );
}
