import { useState } from 'react';
import { View } from 'react-native';

import { Avatar } from '../../controls/Avatar';
import { Badge } from '../../controls/Badge';
import { Chip } from '../../controls/Chip';
import { RatingInput, RatingStars } from '../../controls/RatingStars';
import { VerifiedBadge } from '../../controls/VerifiedBadge';
import { useTheme } from '../../theme';
import { Space } from '../../tokens';
import { Specimen } from '../Specimen';

const TONES = ['brand', 'success', 'warning', 'danger', 'info', 'neutral'] as const;
const NAMES = ['Ana López', 'Luis', 'Sofía Ruiz', 'Mia', ' '];

export function PeopleSection() {
  const theme = useTheme();
  const [rating, setRating] = useState(0);
  const [radius, setRadius] = useState('10 km');

  return (
    <View style={{ gap: Space.xl }}>
      <Specimen title="Avatar">
        {[20, 28, 36, 48, 64, 72].map((size, index) => (
          <Avatar key={size} size={size} name={NAMES[index % NAMES.length]} />
        ))}
        {[20, 36, 48, 72].map((size) => (
          <Avatar
            key={size}
            size={size}
            name="Luis Vega"
            serif
            online
            badgeBorderColor={theme.background}
          />
        ))}
      </Specimen>
      <Specimen title="Chip">
        {['2 km', '10 km', '25 km'].map((label) => (
          <Chip
            key={label}
            label={label}
            selected={label === radius}
            onPress={() => setRadius(label)}
          />
        ))}
        <Chip label="Precio" expandable />
        <Chip label="Muebles" icon="bed-outline" />
        <Chip label="Muebles" icon="bed-outline" expandable selected />
        <Chip label="Una etiqueta tan larga que no cabe en la pantalla y por eso se parte en más de una línea" />
      </Specimen>
      <Specimen title="Badge">
        {TONES.map((tone) => (
          <Badge key={tone} label={tone} tone={tone} />
        ))}
        {TONES.map((tone) => (
          <Badge key={tone} label={tone} tone={tone} emphasis="soft" />
        ))}
        <Badge label="Recién publicado" size="sm" icon="flash" />
        <Badge label="98%" size="sm" emphasis="soft" tone="success" icon="shield-checkmark" />
        <Badge label="Grande" size="lg" tone="neutral" />
        <VerifiedBadge verifiedAt="2026-01-01" />
        <VerifiedBadge verifiedAt="2026-01-01" size="md" />
      </Specimen>
      <Specimen title="RatingStars, RatingInput">
        <RatingStars rating={4.99} />
        <RatingStars rating={2} size="xs" />
        <RatingInput value={rating} onChange={setRating} />
        <RatingInput value={3} onChange={setRating} disabled />
      </Specimen>
    </View>
  );
}
