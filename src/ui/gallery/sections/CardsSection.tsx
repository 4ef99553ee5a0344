import { View } from 'react-native';

import { Card, PressableCard } from '../../controls/Card';
import { Divider } from '../../controls/Divider';
import { SectionHeader } from '../../controls/SectionHeader';
import { SettingsSection } from '../../controls/SettingsSection';
import { Text } from '../../controls/Text';
import { TextLink } from '../../controls/TextLink';
import { showToast } from '../../overlays/toasts';
import { Layout, Space } from '../../tokens';
import { Specimen } from '../Specimen';

const press = () => showToast({ title: 'Tocado' });

export function CardsSection() {
  return (
    <View style={{ gap: Space.xl }}>
      <Specimen title="Card, PressableCard" stacked>
        <Card>
          <View style={Layout.cardBody}>
            <Text>Quieta</Text>
          </View>
          <Divider inset={62} />
          <View style={Layout.cardBody}>
            <Text>Con una línea</Text>
          </View>
        </Card>
        <PressableCard accessibilityLabel="Tarjeta" onPress={press}>
          <View style={Layout.cardBody}>
            <Text>Se puede tocar</Text>
          </View>
        </PressableCard>
      </Specimen>
      <Specimen title="SectionHeader, TextLink" stacked>
        <SectionHeader title="Tus anuncios" actionLabel="Ver todo" onActionPress={press} />
        <SectionHeader title="Descripción" size={16} />
        <TextLink label="Reportar un problema" size="sm" onPress={press} />
        <TextLink label="Ver anuncio" hovered />
      </Specimen>
      <Specimen title="SettingsSection" stacked>
        <SettingsSection
          title="Cuenta"
          footer="Tu correo solo se usa para entrar y para avisarte de tus ventas. Nadie más lo ve."
          rows={[
            {
              key: 'email',
              icon: 'mail-outline',
              label: 'Correo',
              detail: 'ana@example.com',
              onPress: press,
            },
            { key: 'provider', icon: 'logo-google', label: 'Entraste con', detail: 'Google' },
            {
              key: 'delete',
              icon: 'trash-outline',
              label: 'Eliminar cuenta',
              tone: 'danger',
              onPress: press,
            },
          ]}
        />
      </Specimen>
    </View>
  );
}
