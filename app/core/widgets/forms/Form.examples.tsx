import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { FilledButton } from '../buttons/FilledButton.tsx';
import { Form } from './Form.tsx';
import { RoundedTextField } from './RoundedTextField.tsx';

export const ShowsErrors = observer(() => {
  const [name, setName] = useState('');
  return (
    <Form onSubmit={() => name && setName('')}>
      <div style={{ display: 'grid', gap: '1.2rem' }}>
        <RoundedTextField
          label={tr('sign_up_full_name')}
          value={name}
          onChange={setName}
          error={name ? undefined : tr('please enter a valid name')}
        />
        <FilledButton type="submit">{tr('send')}</FilledButton>
      </div>
    </Form>
  );
});
