// A screen that asks for something and sends it: title, rows and one button.
//
//   <FormScreen title={tr('add_client')} button={tr('add')} canSend={client.isComplete} send={client.add}>
//     <TextRow of={client} name="fullName" label="client_name" hint="type_here_client_name" />
//     <ChoiceRow of={client} name="importance" label="client_importance" choices={[['important', 'important'], …]} />
//     <FilesRow of={client} name="files" prompt="client_pick_file" pick={pickPictures} />
//   </FormScreen>
//
// A row writes the field of the state object or record that it names; texts are given by their keys. Each has a card of
// its own. Several inside a `<Card title={…}>` share that one. The rows:
//
//   TextRow, LongTextRow, DigitsRow   text: a line, several lines, digits such as those of an identity card
//   AmountRow, CounterRow             numbers: typed, or one more and one less
//   ChoiceRow, DropDownRow            one of a few, one of many
//   SwitchRow                         yes or no; the question is its content
//   FilesRow, PictureRow              files, one picture; `pick` asks for them
//   DateRow, PlaceRow                 show what `pick` has opened a calendar or a map for
//   LineRow                           a label with any other control at the end of the line
//
// Any other field stands in a `<Card>`, or in an `<OwnCard>` where it can share one. `FieldFrame` gives it a name and
// what is wrong with it.
//
// The button is off until `canSend`. What is missing carries a star there, but for rows that say `required={false}`, and what
// is wrong shows at once: an empty field has no `error`. Without `canSend` the button is always on, and a tap leads to the
// first row with an `error`; `send` does nothing then.

import { useId } from 'react';
import { useForm } from '../../navigation/EntryContext.ts';
import { BottomFooterButton } from '../buttons/BottomFooterButton.tsx';
import { BaseScaffold, type ScaffoldProps } from '../frames/BaseScaffold.tsx';
import page from '../frames/page.module.css';
import { Form } from './Form.tsx';

interface Props extends ScaffoldProps {
  /** What the button says. Enter does the same. */
  button: string;
  canSend?: boolean;
  send: () => unknown;
}

export function FormScreen({ button, canSend, send, children, ...screen }: Props) {
  const form = useId();
  useForm();
  return (
    <BaseScaffold
      {...screen}
      footer={
        <BottomFooterButton type="submit" form={form} disabled={canSend === false}>
          {button}
        </BottomFooterButton>
      }
    >
      <Form id={form} className={page.page} onSubmit={send} waitsForAll={canSend !== undefined}>
        {children}
      </Form>
    </BaseScaffold>
  );
}
