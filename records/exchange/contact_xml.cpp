/*
 * Exchanges a contact with XML: DefaultFieldLists pairs numbers with fields, and the other methods
 * add the whole name and take in an address given in parts. On reading, the whole name and the
 * address parts fill just the gaps, so values found under a field's own number must be in the
 * record before ReadXmlFieldValues looks at it.
 */
#include "core/texts/texts.h"
#include "db/record/xml_exchange.h"
#include "db/register.h"
#include "records/contact_record.h"

namespace {

enum : int {
    kFullNameFid = 201,
    // The numbers run on from here without a gap, so the order of the names matters: the town is
    // 209, the country 211, the postcode 212.
    kLine1Fid = 206,
    kLine2Fid,
    kLine3Fid,
    kTownFid,
    kCountyFid,
    kCountryFid,
    kPostcodeFid
};

void AddMissing(CXmlRecord &record, int fieldId, const CString &text) {
    if (!record.HasValue(fieldId))
        record.AddText(fieldId, text);
}

} // namespace

std::vector<CExchangeField> CContactRecord::DefaultFieldLists(BOOL withUserFields) const {
    std::vector<CExchangeField> fields = CRecord::DefaultFieldLists(withUserFields);
    // Title, forenames and surname form one group, opened by the first and closed by the last, so
    // these entries must stay together in this order.
    fields.insert(fields.end(), {{.number = 202, .fieldId = field::ContactTitle, .startsGroup = true},
                                 {203, field::Forenames},
                                 {.number = 204, .fieldId = field::Surname, .endsGroup = true},
                                 {205, field::Address},
                                 {211, field::Country},
                                 {222, field::Prefixes},
                                 {221, field::PrefixNo},
                                 {213, field::Phone},
                                 {216, field::Fax},
                                 {215, field::Mobile},
                                 {217, field::Email},
                                 {218, field::Website}});
    return fields;
}

BOOL CContactRecord::WriteXmlFieldDecls(CXmlWriter &writer) const {
    return writer.WriteLine("<field name='Full Name' fid='%d' type='string'/>", kFullNameFid);
}

BOOL CContactRecord::WriteXmlFieldValues(CXmlWriter &writer) const {
    return writer.WriteValue(kFullNameFid, GetRegister().EvaluateFieldReference(GetRecordNo(), "FullName"));
}

void CContactRecord::ReadXmlFieldValues(CXmlRecord &record) const {
    CString surname, title, forenames;
    if (!record.HasValue(field::Surname) &&
        SplitPersonName(record.GetTrimmedText(kFullNameFid), surname, title, forenames)) {
        record.AddText(field::Surname, surname);
        AddMissing(record, field::Forenames, forenames);
        AddMissing(record, field::ContactTitle, title);
        record.OnWholeName();
    }

    const auto get = [&](int fid) { return record.GetTrimmedText(fid); };
    // The postcode goes before the country here, unlike in their numbers. Number 211 is in the
    // table too, so AddMissing keeps a country already read.
    const auto [address, country] = record.FormatAddress({get(kLine1Fid), get(kLine2Fid), get(kLine3Fid), get(kTownFid),
                                                          get(kCountyFid), get(kPostcodeFid), get(kCountryFid)});
    if (!address.IsEmpty())
        AddMissing(record, field::Address, address);
    if (!country.IsEmpty())
        AddMissing(record, field::Country, country);
}
