import { observer } from 'mobx-react-lite';
import { ClassicForm } from './ClassicForm.tsx';
import { NafazForm } from './NafazForm.tsx';
import { SignUpProvider } from './SignUpProvider.ts';

export const SignUpScreen = observer(function SignUpScreen() {
  return SignUpProvider.instance.showNafazForm ? <NafazForm /> : <ClassicForm />;
});
