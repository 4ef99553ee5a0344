import { View } from 'react-native';

import { Icon } from '../../controls/Icon';
import { Reveal } from '../../controls/Reveal';
import { AdaptiveHeaderTitle, ClampedText, Text } from '../../controls/Text';
import { useTheme } from '../../theme';
import { DISPLAY_LEADING, IconSize, Space, Type, type TypeKey } from '../../tokens';
import { Specimen } from '../Specimen';

const LONG = 'Sillón de tres plazas, tapizado en lino, con detalles de uso en el brazo izquierdo';

export function TextSection() {
  const theme = useTheme();
  return (
    <View style={{ gap: Space.xl }}>
      <Specimen title="Text" stacked>
        {(Object.keys(Type) as TypeKey[]).map((rung) => (
          <Text key={rung} rung={rung}>{`${rung} · Segunda mano, primera opción`}</Text>
        ))}
      </Specimen>
      <Specimen title="Serif, leading" stacked>
        <Text rung="display" serif leading={DISPLAY_LEADING}>
          Vende lo que ya no usas y estrena lo de alguien más
        </Text>
        <Text rung="label" serif>
          Semibold serif
        </Text>
        <Text rung="bodySmall" weight="plain" color="textSecondary" leading={1.5}>
          {`${LONG}. ${LONG}.`}
        </Text>
      </Specimen>
      <Specimen title="ClampedText" stacked>
        <ClampedText fullText={LONG} lines={1} style={[Type.body, { color: theme.text }]} />
        <ClampedText fullText={LONG} style={[Type.body, { color: theme.text }]} />
      </Specimen>
      <Specimen title="AdaptiveHeaderTitle" stacked>
        <View style={{ width: 200 }}>
          <AdaptiveHeaderTitle color={theme.text}>
            Preferencias de notificaciones
          </AdaptiveHeaderTitle>
        </View>
      </Specimen>
      <Specimen title="Icon">
        {(Object.keys(IconSize) as (keyof typeof IconSize)[]).map((size) => (
          <Icon key={size} name="pricetag" size={size} />
        ))}
        <Icon name="star" color={theme.gold} />
      </Specimen>
      <Specimen title="Reveal" stacked>
        {[0, 1, 2].map((index) => (
          <Reveal key={index} index={index}>
            <Text>{`Entra con ${index * 90} ms`}</Text>
          </Reveal>
        ))}
      </Specimen>
    </View>
  );
}
