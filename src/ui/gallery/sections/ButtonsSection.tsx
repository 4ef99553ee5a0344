import { useState } from 'react';
import { View } from 'react-native';

import { Button } from '../../controls/Button';
import { IconButton } from '../../controls/IconButton';
import { Loader } from '../../controls/Loader';
import { PageTopBar } from '../../controls/PageTopBar';
import { PlainPressable } from '../../controls/PlainPressable';
import { showToast } from '../../overlays/toasts';
import { useTheme } from '../../theme';
import { Layout, Space } from '../../tokens';
import { Specimen } from '../Specimen';

const VARIANTS = ['primary', 'secondary', 'danger', 'tonal'] as const;
const SIZES = ['md', 'compact', 'sm'] as const;

export function ButtonsSection() {
  const theme = useTheme();
  const [isSending, setIsSending] = useState(false);

  function send() {
    setIsSending(true);
    setTimeout(() => setIsSending(false), 1500);
  }

  return (
    <View style={{ gap: Space.xl }}>
      {SIZES.map((size) => (
        <Specimen key={size} title={`Button ${size}`}>
          {VARIANTS.map((variant) => (
            <Button key={variant} title="Publicar" variant={variant} size={size} />
          ))}
          <Button title="Ver mapa" icon="map-outline" variant="secondary" size={size} />
          <Button title="Publicar" size={size} disabled />
          <Button title="Publicar" size={size} loading />
        </Specimen>
      ))}
      <Specimen title="Button, long and busy" stacked>
        <Button title="Confirmar la entrega y calificar a quien te lo vendió" icon="checkmark" />
        <Button title="Enviar" loading={isSending} onPress={send} />
      </Specimen>
      <Specimen title="IconButton">
        <IconButton icon="notifications-outline" accessibilityLabel="Avisos" badgeCount={5} />
        <IconButton icon="notifications-outline" accessibilityLabel="Avisos" badgeCount={120} />
        <IconButton icon="options-outline" accessibilityLabel="Filtros" showDot />
        <IconButton icon="share-outline" accessibilityLabel="Compartir" size="sm" />
        <IconButton icon="heart-outline" accessibilityLabel="Favorito" floating />
        <IconButton icon="send" accessibilityLabel="Enviar" tone="accent" />
        <IconButton icon="send" accessibilityLabel="Enviar" tone="accent" disabled />
      </Specimen>
      <Specimen title="Loader">
        {[11, 16, 28, 36].map((size) => (
          <Loader key={size} size={size} />
        ))}
        <Loader color={theme.text} />
      </Specimen>
      <Specimen title="PageTopBar" stacked>
        <PageTopBar
          title="Bicicleta de montaña rodada 29 con suspensión"
          right={<IconButton icon="share-outline" accessibilityLabel="Compartir" />}
        />
        <View>
          <PlainPressable
            accessibilityRole="button"
            accessibilityLabel="Portada"
            onPress={() => showToast({ title: 'Portada' })}
            style={[Layout.fill, { backgroundColor: theme.sage }]}
          />
          <PageTopBar
            dismiss
            floating
            right={<IconButton icon="flag-outline" accessibilityLabel="Reportar" floating />}
          />
        </View>
      </Specimen>
    </View>
  );
}
