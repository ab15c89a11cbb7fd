import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import '../../../styles/main.css'
import './sheet.css'
import { DecisionDialogHost } from '../../dialogs/DecisionDialogHost.tsx'
import { ComponentSheet } from './ComponentSheet.tsx'

const root = document.getElementById('root')
if (root) {
  createRoot(root).render(
    <StrictMode>
      <ComponentSheet />
      <DecisionDialogHost />
    </StrictMode>,
  )
}
