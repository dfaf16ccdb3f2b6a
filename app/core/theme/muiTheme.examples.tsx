import Autocomplete from '@mui/material/Autocomplete';
import Button from '@mui/material/Button';
import Checkbox from '@mui/material/Checkbox';
import CircularProgress from '@mui/material/CircularProgress';
import FormControlLabel from '@mui/material/FormControlLabel';
import MenuItem from '@mui/material/MenuItem';
import Radio from '@mui/material/Radio';
import RadioGroup from '@mui/material/RadioGroup';
import Rating from '@mui/material/Rating';
import Slider from '@mui/material/Slider';
import Switch from '@mui/material/Switch';
import Tab from '@mui/material/Tab';
import Tabs from '@mui/material/Tabs';
import TextField from '@mui/material/TextField';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../localization/tr.ts';

const nothing = () => {};

export const Buttons = observer(() => (
  <div style={{ display: 'flex', flexWrap: 'wrap', gap: '0.8rem' }}>
    <Button variant="contained">{tr('apply')}</Button>
    <Button variant="outlined" color="primary">
      {tr('back')}
    </Button>
    <Button>{tr('skip')}</Button>
    <Button variant="contained" disabled>
      {tr('apply')}
    </Button>
  </div>
));

export const Fields = observer(() => (
  <div style={{ display: 'grid', gap: '1.2rem', padding: '1.6rem', background: 'white' }}>
    <TextField placeholder={tr('type_here_city')} />
    <TextField defaultValue="0" error helperText={tr('must_be_non_zero_error')} />
    <TextField select defaultValue="villa" slotProps={{ htmlInput: { 'aria-label': tr('campaign_cat_type') } }}>
      {(['villa', 'apartment', 'land'] as const).map((kind) => (
        <MenuItem key={kind} value={kind}>
          {tr(kind)}
        </MenuItem>
      ))}
    </TextField>
    <Autocomplete
      options={[tr('villa'), tr('apartment'), tr('land')]}
      renderInput={(field) => <TextField {...field} placeholder={tr('search')} />}
    />
    <TextField multiline minRows={3} placeholder={tr('notes_hint')} />
    <TextField disabled defaultValue={tr('city')} />
  </div>
));

export const Choices = observer(() => {
  const [tab, setTab] = useState(0);
  return (
    <div style={{ display: 'grid', gap: '0.8rem', justifyItems: 'start' }}>
      <Tabs value={tab} onChange={(_, chosen) => setTab(chosen)} style={{ width: '100%' }}>
        <Tab label={tr('all')} />
        <Tab label={tr('for_sale')} />
        <Tab label={tr('for_rent')} />
      </Tabs>
      <FormControlLabel control={<Checkbox defaultChecked />} label={tr('elevator')} />
      <RadioGroup row defaultValue="yes">
        <FormControlLabel value="yes" control={<Radio />} label={tr('yes')} />
        <FormControlLabel value="no" control={<Radio />} label={tr('no')} />
      </RadioGroup>
      <FormControlLabel control={<Switch defaultChecked />} label={tr('mute_notifications_sound')} />
      <Rating value={3} onChange={nothing} />
      <Slider defaultValue={[20, 60]} />
      <CircularProgress />
    </div>
  );
});
