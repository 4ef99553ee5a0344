import { useState } from 'react';
import { View } from 'react-native';

import { Divider } from '../../controls/Divider';
import { ChipGroup } from '../../fields/ChipGroup';
import { FormSection } from '../../fields/FormSection';
import { SelectField } from '../../fields/SelectField';
import { ServerError } from '../../fields/ServerError';
import { TextField } from '../../fields/TextField';
import { ToggleField } from '../../fields/ToggleField';
import { Space } from '../../tokens';

const CONDITIONS = ['Nuevo', 'Como nuevo', 'Buen estado', 'Con detalles', 'Para reparar'].map(
  (label, id) => ({ id, label }),
);
const METHODS = [
  { value: 'email', label: 'Correo electrónico' },
  { value: 'phone', label: 'Teléfono' },
] as const;

export function FieldsSection() {
  const [name, setName] = useState('');
  const [condition, setCondition] = useState<number>();
  const [city, setCity] = useState<number>();
  const [search, setSearch] = useState('');
  const [method, setMethod] = useState<'email' | 'phone'>('email');
  const [isShipping, setIsShipping] = useState(true);

  return (
    <View style={{ gap: Space.lg }}>
      <TextField
        label="Nombre"
        value={name}
        onChangeText={setName}
        placeholder="Un texto de ejemplo que seguramente no cabe en el campo de una sola línea"
        hint="Así te verán los demás"
      />
      <TextField label="Contraseña" secureTextEntry error="Usa al menos ocho caracteres." />
      <TextField label="Descripción" multiline placeholder="¿Qué deberían saber?" />
      <SelectField
        label="Estado"
        placeholder="Elige el estado"
        options={CONDITIONS}
        value={condition}
        onChange={setCondition}
        pinnedOptions={[{ id: -1, label: 'Como nuevo', sublabel: 'Sugerido' }]}
        pinnedLabel="Sugerencias"
        pinnedIcon="sparkles"
        pinnedBadge="IA"
        optionsLabel="Todos los estados"
      />
      <FormSection title="Entrega" invalid={!isShipping}>
        <SelectField
          variant="row"
          label="Ciudad"
          placeholder="Elige una ciudad"
          searchable
          searchValue={search}
          onSearchChange={setSearch}
          searchPlaceholder="Busca una ciudad"
          options={['Guadalajara', 'Mérida', 'Monterrey', 'Oaxaca']
            .map((label, id) => ({ id, label, sublabel: 'México' }))
            .filter(({ label }) => label.toLowerCase().includes(search.toLowerCase()))}
          value={city}
          onChange={setCity}
        />
        <Divider />
        <ToggleField
          variant="bare"
          label="Envío a todo el país"
          value={isShipping}
          onValueChange={setIsShipping}
        />
      </FormSection>
      <ToggleField
        label="Avisarme cuando haya algo nuevo"
        value={!isShipping}
        onValueChange={(isOn) => setIsShipping(!isOn)}
      />
      <ChipGroup
        label="Entrar con"
        options={METHODS}
        value={method}
        onChange={setMethod}
        error={method === 'phone' ? 'Todavía no tienes un teléfono verificado.' : undefined}
      />
      <ServerError message="Algo salió mal. Inténtalo de nuevo." />
    </View>
  );
}
