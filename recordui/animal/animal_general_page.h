/*
 * Declares the main page of a dog's window, whose name, breeder and owner can fill each other in.
 */
#pragma once

#include "recordui/window/record_page.h"

class CAnimalGeneralPage : public CRecordPage {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    explicit CAnimalGeneralPage(CRecordSheet &window);

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    void SetUpKennelButton();
    void AutoSetBreederAndOwner(bool force); // from the kennel names in the dog's own
    bool FollowsTyping(const CContactLink &link, int fieldId, int forbiddingFlag) const;
    void OnNameChange();
    void OnSetFromKennelNames() { AutoSetBreederAndOwner(true); }
    LRESULT OnLinkChanged(WPARAM id, LPARAM recordNo);

    CContactLink m_breeder, m_owner;
    // True while DoDataExchange runs; OnNameChange then does nothing, because the change does not
    // come from the user.
    bool m_isExchanging = false;
};
