import { arSA } from '@mui/material/locale';
import { createTheme, type Theme, type ThemeOptions } from '@mui/material/styles';
import { AppColors } from './AppColors.ts';

/** The look of MUI's components. Their own lengths are in pixels; those that show are put into units of the design here. */
const options: ThemeOptions = {
  palette: {
    primary: { main: AppColors.chosen, dark: AppColors.title },
    success: { main: AppColors.action, contrastText: AppColors.surface },
    error: { main: AppColors.danger },
    warning: { main: AppColors.special },
    text: { primary: AppColors.text, secondary: AppColors.hint, disabled: AppColors.hint },
    background: { default: AppColors.page, paper: AppColors.surface },
    divider: AppColors.quiet,
  },
  typography: {
    fontFamily: 'Tajawal, system-ui, sans-serif',
    htmlFontSize: 10,
    fontWeightMedium: 500,
    body1: { fontSize: '1.4rem' },
    button: { textTransform: 'none', letterSpacing: 0 },
  },
  shape: { borderRadius: '0.8rem' },
  spacing: (units: number) => `${units * 0.8}rem`,
  components: {
    MuiButtonBase: {
      defaultProps: { disableRipple: true },
      styleOverrides: {
        root: { '&.Mui-focusVisible': { outline: `0.2rem solid ${AppColors.chosen}`, outlineOffset: '0.2rem' } },
      },
    },
    MuiButton: {
      defaultProps: { color: 'success', disableElevation: true },
      styleOverrides: {
        root: { minHeight: '4.4rem', padding: '0.8rem 1.6rem', borderRadius: '0.6rem', fontSize: '1.4rem' },
      },
    },
    MuiIconButton: { styleOverrides: { root: { minWidth: '4.4rem', minHeight: '4.4rem' } } },

    MuiBackdrop: {
      styleOverrides: { root: { '&:not(.MuiBackdrop-invisible)': { backgroundColor: AppColors.dialogBackground } } },
    },
    MuiDialog: {
      styleOverrides: {
        paper: { margin: '2.4rem', borderRadius: '1rem', boxShadow: '0 1.2rem 4rem #1e448833' },
      },
    },
    MuiDrawer: {
      styleOverrides: {
        paper: { boxShadow: '0 -0.8rem 3.2rem #1e44881f' },
        anchorBottom: { '& .MuiDrawer-paper': { borderRadius: '2rem 2rem 0 0' } },
      },
    },
    MuiMenu: { styleOverrides: { paper: { boxShadow: 'var(--shadow-floating)' } } },
    MuiMenuItem: { styleOverrides: { root: { minHeight: '4.4rem', fontSize: '1.4rem' } } },

    MuiOutlinedInput: {
      styleOverrides: {
        root: {
          minHeight: '5rem',
          backgroundColor: AppColors.page,
          '&:not(.Mui-focused, .Mui-error) fieldset.MuiOutlinedInput-notchedOutline': { borderColor: 'transparent' },
        },
        multiline: { padding: 0 },
        input: { padding: '1.2rem', fontSize: '1.4rem', '&::placeholder': { color: AppColors.hint, opacity: 1 } },
      },
    },
    MuiFormHelperText: { styleOverrides: { root: { margin: '0.4rem 1.2rem 0', fontSize: '1.2rem' } } },

    MuiTabs: {
      defaultProps: { variant: 'fullWidth' },
      styleOverrides: {
        root: { minHeight: '4.4rem' },
        indicator: { height: '0.3rem', borderRadius: '0.3rem 0.3rem 0 0', backgroundColor: AppColors.action },
      },
    },
    MuiTab: {
      styleOverrides: { root: { minHeight: '4.4rem', fontSize: '1.4rem', fontWeight: 700, color: AppColors.hint } },
    },

    MuiSvgIcon: { styleOverrides: { root: { fontSize: '2.4rem' } } },
    MuiCheckbox: { styleOverrides: { root: { padding: '1rem', color: AppColors.disabled } } },
    MuiRadio: { styleOverrides: { root: { padding: '1rem', color: AppColors.disabled } } },
    MuiRating: {
      styleOverrides: { iconFilled: { color: AppColors.special }, iconEmpty: { color: AppColors.disabled } },
    },
    MuiCircularProgress: { defaultProps: { color: 'success' } },
  },
};

/** With the words that MUI brings along, for screen readers mostly, in the language of the direction. */
export const muiTheme = (direction: Theme['direction']) =>
  createTheme({ ...options, direction }, direction === 'rtl' ? arSA : {});
